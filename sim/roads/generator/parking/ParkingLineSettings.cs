namespace Streethaul.Sim.Roads;

/// <summary>A preset for lines of parking places. Directions and positions are relative to the road piece.</summary>
public sealed class ParkingLineSettings : ICloneable
{
    public TrafficNodeType PlaceTrafficNodeType = TrafficNodeType.Parking;
    public TrafficGroupMask TrafficGroupMask = new();
    public float ParkingTrafficNodeWeight = 1;
    public float NodeCustomAchieveDistance;
    public int PlaceCount = 1;
    public Vector3 PlaceSize = Vector3.One;

    /// <summary>Distance from the start of the line to its first place.</summary>
    public float ParkingPlaceStartOffset;

    /// <summary>Additional distance between two places.</summary>
    public float ParkingPlaceSpacingOffset;
    public ParkingPathRailType RailType;

    // How the line snaps while it is dragged.
    public ParkingPositionSnapType PositionSnapType;
    public ParkingRotationSnapType RotationSnapType = ParkingRotationSnapType.RightCorner;

    /// <summary>Offset of the grid from the middle of the piece.</summary>
    public Vector3 SnapOffset;

    /// <summary>Distance between two lines of the grid, in metres.</summary>
    public float PositionSnap = 1;

    /// <summary>In degrees.</summary>
    public int RotationSnapAngle = 10;
    public Vector3 LineStartPointLocal;
    public Vector3 LineDirection = Vector3.UnitZ;

    /// <summary>The direction in which cars are parked.</summary>
    public Vector3 NodeDirection = Vector3.UnitZ;
    public bool AddParkingPedestrianNodes = true;
    public PedestrianNodeType ParkingPedestrianNodeType = PedestrianNodeType.CarParking;

    /// <summary>Whether the pedestrian nodes of neighbouring places are linked.</summary>
    public bool AutoConnectNodes = true;
    public float ParkingPedestrianNodeWeight = 0.05f;
    public Vector3 ParkingNodeOffset;
    public Vector3 ParkingEnterNodeOffset;

    /// <summary>For the paths into the places and out of them, in km/h.</summary>
    public float InitialPathSpeedLimit;

    /// <summary>How many control nodes at the start of the entry path are the same for all places.</summary>
    public int NodeCloneCount = 1;

    /// <summary>How many control nodes at the end of the exit path are the same for all places.</summary>
    public int NodeSkipLastCount;

    public bool IsRail(bool exitPath) => (RailType & (exitPath ? ParkingPathRailType.ExitOnly : ParkingPathRailType.EnterOnly)) != 0;

    /// <summary>0 for the entry path, 1 for the exit path.</summary>
    public bool IsRail(int index) => index is 0 or 1 && IsRail(exitPath: index == 1);

    object ICloneable.Clone() => Clone();

    public ParkingLineSettings Clone()
    {
        var clone = (ParkingLineSettings)MemberwiseClone();
        clone.TrafficGroupMask = TrafficGroupMask.GetClone();
        return clone;
    }
}

public sealed class ParkingLineSettingsContainer : AssetRecord
{
    public ParkingLineSettings ParkingLineSettings { get; private set; } = new();

    /// <summary>Never zero.</summary>
    public Vector3 NodeDirection => ParkingLineSettings.NodeDirection.IsNone() ? Vector3.UnitZ : ParkingLineSettings.NodeDirection;

    public void InstallSettings(ParkingLineSettings newParkingLineSettings) => ParkingLineSettings = newParkingLineSettings.Clone();
    public ParkingLineSettings GetSettingsClone() => ParkingLineSettings.Clone();
}
