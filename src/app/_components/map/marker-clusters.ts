import { DivIcon, type FeatureGroup, type Marker } from 'leaflet';
import { MarkerClusterGroup } from 'leaflet.markercluster';

/** Shows markers that would lie on one another as one, with their number. */
export function clustersOf(markers: Marker[]): FeatureGroup {
  const clusters = new MarkerClusterGroup({
    showCoverageOnHover: false,
    clusterLabel: (cluster) => String(cluster.getChildCount()),
    iconCreateFunction: (cluster) =>
      new DivIcon({ html: String(cluster.getChildCount()), className: 'map-cluster', iconSize: [44, 44] }),
  });
  clusters.addLayers(markers);
  // It works with this version of the map library, but its types are written for the next one.
  return clusters as unknown as FeatureGroup;
}
