namespace Streethaul.Sim.Roads;

/// <summary>How many pedestrians stand and talk round a node, and for how long.</summary>
public sealed class PedestrianNodeAreaSettings
{
    public PedestrianAreaShapeType areaShapeType = PedestrianAreaShapeType.Square;
    public float areaSize = 5; // metres from the node to the edge of the area
    public int minSpawnCount = 2;
    public int maxSpawnCount = 5;
    public bool unlimitedTalkTime = true;
    public float minTalkTime = 20; // s
    public float maxTalkTime = 50;

    // How the area is drawn.
    public bool showBounds = true;
    [HideInView] public Color boundsColor = new(1, 1, 1);
}
