namespace Streethaul.Sim.Roads;

public enum RoadSegmentType
{
    DefaultCrossRoad = 0,
    TurnRoad = 1,
    StraightRoad = 2,

    /// <summary>A junction whose side roads have another number of lanes than its main road.</summary>
    MergeCrossRoad = 3,

    /// <summary>A straight road that changes its number of lanes.</summary>
    MergeStraightRoad = 4,

    /// <summary>A junction at which either the side roads or the main road are one-way.</summary>
    MergeCrossRoadToOneWayRoad = 5,
    OneWayStraight = 6,
    OneWayTurn = 7,
    Roundabout = 10,

    /// <summary>A road of any shape between two nodes.</summary>
    CustomStraightRoad = 8,

    /// <summary>Any number of nodes at any positions.</summary>
    CustomSegment = 9,
}

/// <summary>How walkways connect the crosswalks of neighbouring arms of a junction.</summary>
public enum PedestrianCornerConnectionType
{
    Disabled = 0,

    /// <summary>By a single node in the corner between the two roads.</summary>
    Corner = 1,
    Straight = 2,

    /// <summary>By a walkway that follows the kerb.</summary>
    CurvedCorner = 3,
}

/// <summary>
/// How walkways connect the crosswalks of neighbouring nodes of a road piece of type <see cref="RoadSegmentType.CustomSegment"/>.
/// </summary>
public enum CrosswalkConnectionType
{
    CrosswalkConnect = 0,
    AlongPath = 1,
}

/// <summary>From where a new traffic node copies its settings.</summary>
public enum NewNodeSettingsType
{
    Template = 0,
    Unique = 1,
    CopyLast = 2,
    CopySelected = 3,
}

/// <summary>What is done with a straight road after it was created.</summary>
public enum AdditionalStraightRoadSettings
{
    Default = 0,

    /// <summary>Removes control nodes that the road doesn't need.</summary>
    StripNodes = 1,
    GenerateSpawnNodes = 2,
}

[Flags]
public enum SnapObjectType
{
    TrafficNode = 1,
    PathNode = 2,
    All = TrafficNode | PathNode,
}

/// <summary>The ends of a straight road that are edited.</summary>
public enum StraightRoadNode
{
    All = 0,
    Node1 = 1,
    Node2 = 2,
}

/// <summary>The state of a lane that is dragged to become a new road.</summary>
public enum ExtrudeState
{
    Default = 0,
    WaitingForDrag = 1,
    IsDrag = 2,
    Creating = 3,
}

/// <summary>Where a traffic light stands, seen by the driver who arrives.</summary>
public enum LightLocation
{
    Right = 0,
    Left = 1,
    RightLeft = 2,
}

/// <summary>In how many directions a light post shows lights.</summary>
public enum LightTemplateType
{
    OneWay = 0,
    TwoWay = 1,
    FourWay = 2,
}

[Flags]
public enum LightType
{
    Traffic = 1,
    Pedestrian = 2,
}

/// <summary>Where cars leave the road for a line of parking places.</summary>
public enum ParkingConnectionSourceType
{
    Path = 0,
    Node = 1,

    /// <summary>One node for entry and exit.</summary>
    SingleNode = 2,
}

public enum ParkingConnectionLaneType
{
    LastLane = 0,
    Custom = 1,
}

/// <summary>On which paths of a parking place cars keep exactly to the path, as if on rails.</summary>
[Flags]
public enum ParkingPathRailType
{
    None = 0,
    EnterOnly = 1,
    ExitOnly = 2,
    EnterAndExit = EnterOnly | ExitOnly,
}

/// <summary>Whether a line of parking places snaps to a grid while it is dragged.</summary>
public enum ParkingPositionSnapType
{
    Disabled = 0,
    Custom = 1,
}

/// <summary>In which steps a line of parking places is rotated.</summary>
public enum ParkingRotationSnapType
{
    Disabled = 0,

    /// <summary>Steps of 90 degrees.</summary>
    RightCorner = 1,
    Custom = 2,
}

/// <summary>Whether a line of parking places uses the creator's own preset or a shared one.</summary>
public enum ParkingConfigType
{
    Temp = 0,
    Selected = 1,
}
