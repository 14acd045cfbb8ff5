namespace Streethaul.Visual;

/// <summary>Writes all street names on the asphalt, along their streets.</summary>
public sealed class FullMapRoadNamesVisualization(int frameLimit, MyTextMeshPool roadNamePool, Transform reader)
    : FullMapFeatures<RoadName>(frameLimit)
{
    protected override bool Show(RoadName feature)
    {
        RoadNamesOnAsphalt.Show(feature, roadNamePool, reader);
        return true;
    }

    protected override void Hide(RoadName feature) => RoadNamesOnAsphalt.Remove(feature, roadNamePool);

    /// <summary>Turns the names to the reader, who may drive along a street in either direction.</summary>
    public void TurnToReader()
    {
        foreach (var feature in _objects)
            if (feature.visualizedTextMesh is { } shown)
                RoadNamesOnAsphalt.Turn(feature, shown, reader);
    }
}
