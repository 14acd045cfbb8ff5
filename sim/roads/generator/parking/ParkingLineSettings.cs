namespace Streethaul.Sim.Roads;

/// <summary>A preset for lines of parking places. Directions and places are those of the road piece.</summary>
public sealed class ParkingLineSettings : ICloneable
{
    public TrafficNodeType PlaceTrafficNodeType = TrafficNodeType.Parking;
    public TrafficGroupMask TrafficGroupMask = new();
    public float ParkingTrafficNodeWeight = 1;
    public float NodeCustomAchieveDistance;
    public int PlaceCount = 1;
    public Vector3 PlaceSize = Vector3.One;

    /// <summary>From the start of the line to its first place.</summary>
    public float ParkingPlaceStartOffset;

    /// <summary>Between two places, beside their size.</summary>
    public float ParkingPlaceSpacingOffset;
    public ParkingPathRailType RailType;

    // How the line moves and turns when somebody drags it.
    public ParkingPositionSnapType PositionSnapType;
    public ParkingRotationSnapType RotationSnapType = ParkingRotationSnapType.RightCorner;

    /// <summary>Of the grid's lines from the middle of the piece.</summary>
    public Vector3 SnapOffset;

    /// <summary>Metres between two lines of the grid.</summary>
    public float PositionSnap = 1;

    /// <summary>Degrees.</summary>
    public int RotationSnapAngle = 10;
    public Vector3 LineStartPointLocal;
    public Vector3 LineDirection = Vector3.UnitZ;

    /// <summary>Cars stand along it.</summary>
    public Vector3 NodeDirection = Vector3.UnitZ;
    public bool AddParkingPedestrianNodes = true;
    public PedestrianNodeType ParkingPedestrianNodeType = PedestrianNodeType.CarParking;

    /// <summary>People walk from place to place.</summary>
    public bool AutoConnectNodes = true;
    public float ParkingPedestrianNodeWeight = 0.05f;
    public Vector3 ParkingNodeOffset;
    public Vector3 ParkingEnterNodeOffset;

    /// <summary>Km/h on the ways into the places and out of them.</summary>
    public float InitialPathSpeedLimit;

    /// <summary>How many control nodes at the start of the way in all places share.</summary>
    public int NodeCloneCount = 1;

    /// <summary>How many control nodes at the end of the way out all places share.</summary>
    public int NodeSkipLastCount;

    public bool IsRail(bool exitPath) => (RailType & (exitPath ? ParkingPathRailType.ExitOnly : ParkingPathRailType.EnterOnly)) != 0;

    /// <summary>0 for the way in, 1 for the way out.</summary>
    public bool IsRail(int index) => index is 0 or 1 && IsRail(exitPath: index == 1);

    object ICloneable.Clone() => Clone();

    public ParkingLineSettings Clone()
    {
        var clone = (ParkingLineSettings)MemberwiseClone();
        clone.TrafficGroupMask = TrafficGroupMask.GetClone();
        return clone;
    }
}

/// <summary>A named preset for lines of parking places.</summary>
public sealed class ParkingLineSettingsContainer : AssetRecord
{
    public ParkingLineSettings ParkingLineSettings { get; private set; } = new();

    /// <summary>Never zero.</summary>
    public Vector3 NodeDirection =>
        ParkingLineSettings.NodeDirection.LengthSquared() < 1e-10f ? Vector3.UnitZ : ParkingLineSettings.NodeDirection;

    public void InstallSettings(ParkingLineSettings newParkingLineSettings) => ParkingLineSettings = newParkingLineSettings.Clone();
    public ParkingLineSettings GetSettingsClone() => ParkingLineSettings.Clone();
}
