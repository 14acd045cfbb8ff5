namespace Streethaul.Sim.Roads;

/// <summary>The lights at one node. Offsets are metres from the road's edge: x outwards, y up, z out of the road piece.</summary>
public sealed class LightObjectData
{
    /// <summary>Whether the node has a light for cars.</summary>
    public bool Enabled = true;
    public LightTemplateType SelectedLightTemplateType = LightTemplateType.FourWay;
    public LightLocation LightLocation = LightLocation.Right;
    public Vector3 TrafficLightOffset;
    public Vector3 PedestrianLightOffset;

    /// <summary>Additional rotation of each of the node's posts, in degrees.</summary>
    public List<float> AngleOffsets = [];

    /// <summary>Whether each of the node's posts is turned by another 180 degrees.</summary>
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

public sealed class SegmentLightSettings
{
    /// <summary>Pieces with fewer nodes get no lights.</summary>
    public int minTrafficNodesCountForAddLight = 3;
    public bool addPedestrianLights = true;
    public bool addTrafficLights = true;

    /// <summary>Its offsets are added to those of each node.</summary>
    public LightObjectData commonLightObjectData = new();

    /// <summary>One for each node. They are reset when the number of nodes changes.</summary>
    public LightObjectData[] lightObjectDatas = [];

    /// <summary>Index of the node whose posts are moved by hand. -1 for the common settings of all nodes.</summary>
    [HideInView] public int selectedLightNodeIndex = -1;

    // Posts that are moved by hand snap to a grid and to round angles.
    public bool lightSnapPosition = true;
    public bool lightAddHalfOffset = true;
    public float lightSnapCustomSize = 1; // m
    public bool lightAutoRoundRotation = true;
    public int lightRoundAngle = 10; // degrees
}

/// <summary>Identifies one of the posts of a piece.</summary>
/// <param name="Index">Index of the post's node in the piece's list.</param>
/// <param name="Side">1 on the right of the node, as it looks out of the piece, -1 on its left.</param>
public readonly record struct LightObjectBindingData(int Index, int Side, LightType LightType);
