namespace Streethaul.Sim.Roads;

/// <summary>The lights at one node. Offsets in metres in the axes of the road's edge: outwards, up, and out of the piece.</summary>
public sealed class LightObjectData
{
    /// <summary>The node has a light for cars.</summary>
    public bool Enabled = true;
    public LightTemplateType SelectedLightTemplateType = LightTemplateType.FourWay;
    public LightLocation LightLocation = LightLocation.Right;
    public Vector3 TrafficLightOffset;
    public Vector3 PedestrianLightOffset;

    /// <summary>Further turn of each of the node's posts, in degrees.</summary>
    public List<float> AngleOffsets = [];

    /// <summary>Posts that look the other way.</summary>
    public List<bool> FlipAngleOffsets = [];
    public int PedestrianAngleOffset = 90;

    public int LocalLightCount => LightLocation == LightLocation.RightLeft ? 2 : 1;

    public void Init()
    {
        while (AngleOffsets.Count < LocalLightCount)
            AngleOffsets.Add(0);
        while (FlipAngleOffsets.Count < LocalLightCount)
            FlipAngleOffsets.Add(false);
    }
}

/// <summary>The light posts of a road piece.</summary>
public sealed class SegmentLightSettings
{
    /// <summary>Pieces with fewer nodes get no lights.</summary>
    public int minTrafficNodesCountForAddLight = 3;
    public bool addPedestrianLights = true;
    public bool addTrafficLights = true;

    /// <summary>Its offsets are added to those of every node.</summary>
    public LightObjectData commonLightObjectData = new();

    /// <summary>One for each node. They last as long as the number of nodes stays the same.</summary>
    public LightObjectData[] lightObjectDatas = [];

    /// <summary>The node whose posts are moved by hand, by its place in the list. -1 for what all nodes have in common.</summary>
    [HideInView] public int selectedLightNodeIndex = -1;

    // Posts that are moved by hand go on to a grid, and look in round directions.
    public bool lightSnapPosition = true;
    public bool lightAddHalfOffset = true;
    public float lightSnapCustomSize = 1; // m
    public bool lightAutoRoundRotation = true;
    public int lightRoundAngle = 10; // degrees
}

/// <summary>Which of a piece's posts it is.</summary>
/// <param name="Index">Of its node, in the list of the piece's nodes.</param>
/// <param name="Side">1 on the left of the node, as it looks out of the piece, -1 on its right.</param>
public readonly record struct LightObjectBindingData(int Index, int Side, LightType LightType);
