import { Editor } from '@tiptap/vue-3'
import { expect, it } from 'vitest'
import { extensions, insertedFiles } from './editor'
import { isEmptyText } from './noteText'

it.each([
  '<h2>怎么去</h2><p><strong>早</strong><em>点</em><u>出</u><s>门</s></p>',
  '<p><span style="color: rgb(255, 0, 0); font-size: 20px;">红字</span></p>',
  '<p><span style="background-color: rgb(255, 255, 0);">标记</span></p>',
  '<p style="text-align: center;">居中</p>',
  '<ul><li><p>一</p></li></ul><ol><li><p>二</p></li></ol>',
  '<p><a href="https://example.com/a">链接</a><a href="scenic?id=12">景区</a></p>',
  '<p>图<img src="/a.jpg" alt="船" width="50%" style="width: 50%;"></p>',
  '<blockquote><p>引用</p></blockquote><hr><p>换<br>行</p>',
])('keeps %s in the editor', (html) => {
  const editor = new Editor({ extensions, content: html })
  const element = document.createElement('div')
  element.innerHTML = editor.getHTML()
  expect(element.innerHTML).toBe(html)
  editor.destroy()
})

it('keeps the URL of an inserted picture if the browser copies the one that is shown', () => {
  insertedFiles.set('/a.jpg', 'blob:a')
  const editor = new Editor({ extensions, content: '<p><img src="/a.jpg"></p>' })
  const shown = editor.view.dom.innerHTML
  expect(shown).toContain('src="blob:a"')
  editor.commands.setContent(shown)
  expect(editor.getHTML()).toContain('src="/a.jpg"')
  editor.destroy()
})

it.each([
  ['', true],
  ['<p></p>', true],
  ['<p>&nbsp;<br></p><p>\u200b</p>', true],
  ['<h1> </h1><ul><li><p></p></li></ul>', true],
  ['<p>0</p>', false],
  ['<p><img src="/a.jpg"></p>', false],
  ['只有字', false],
])('says whether "%s" counts as empty: %s', (html, empty) => expect(isEmptyText(html)).toBe(empty))
