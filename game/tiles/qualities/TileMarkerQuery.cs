namespace Streethaul.Tiles;

/// <summary>A quality that a tile has, with the features that fulfil its conditions.</summary>
public sealed record TileMarker(eTileQuality quality, List<Feature> featuresSatisfyingQuality);

/// <summary>The qualities that were found in one tile. Only the first marker of each quality is kept.</summary>
public sealed class TileMarkerQuery
{
    readonly List<TileMarker> tileMarkers = [];

    public void AddMarker(eTileQuality markerQuality, List<Feature> features)
    {
        if (!CheckQuality(markerQuality))
            tileMarkers.Add(new TileMarker(markerQuality, features));
    }

    public bool CheckQuality(eTileQuality quality) => GetQualitySatisfiedFeatures(quality) is not null;

    public List<Feature>? GetQualitySatisfiedFeatures(eTileQuality quality)
    {
        foreach (var marker in tileMarkers)
            if (marker.quality == quality)
                return marker.featuresSatisfyingQuality;
        return null;
    }
}
