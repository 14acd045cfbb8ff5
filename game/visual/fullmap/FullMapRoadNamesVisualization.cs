namespace Streethaul.Visual;

/// <summary>Writes all street names on the asphalt, along their streets.</summary>
public sealed class FullMapRoadNamesVisualization(int frameLimit, MyTextMeshPool roadNamePool) : FullMapFeatures<RoadName>(frameLimit)
{
    protected override bool Show(RoadName feature)
    {
        RoadNamesOnAsphalt.Show(feature, roadNamePool);
        return true;
    }

    protected override void Hide(RoadName feature) => RoadNamesOnAsphalt.Remove(feature, roadNamePool);
}
