// Leaflet with its styles, in a file of its own so that it loads with the first map.
import 'leaflet/dist/leaflet.css'
export { divIcon, layerGroup, map, marker, polyline, tileLayer } from 'leaflet'
