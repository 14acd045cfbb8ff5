namespace Streethaul.Sim.Roads;

/// <summary>The kinds of road pieces.</summary>
public enum RoadSegmentType
{
    DefaultCrossRoad = 0,
    TurnRoad = 1,
    StraightRoad = 2,

    /// <summary>A crossroad whose side roads have lanes of their own count.</summary>
    MergeCrossRoad = 3,

    /// <summary>A straight road that changes its count of lanes.</summary>
    MergeStraightRoad = 4,

    /// <summary>A crossroad whose side roads are one-way.</summary>
    MergeCrossRoadToOneWayRoad = 5,
    OneWayStraight = 6,
    OneWayTurn = 7,
    Roundabout = 10,

    /// <summary>A road of any shape between two nodes.</summary>
    CustomStraightRoad = 8,

    /// <summary>Any number of nodes at any places.</summary>
    CustomSegment = 9,
}

/// <summary>How the crosswalks of neighbouring arms of a crossroad are joined.</summary>
public enum PedestrianCornerConnectionType
{
    Disabled = 0,

    /// <summary>By a single node in the corner between the two roads.</summary>
    Corner = 1,
    Straight = 2,

    /// <summary>By a walkway that follows the kerb.</summary>
    CurvedCorner = 3,
}

/// <summary>How the crosswalks of neighbouring nodes of a custom segment are joined.</summary>
public enum CrosswalkConnectionType
{
    CrosswalkConnect = 0,
    AlongPath = 1,
}

/// <summary>Where a new traffic node gets its lanes and flags from.</summary>
public enum NewNodeSettingsType
{
    Template = 0,
    Unique = 1,
    CopyLast = 2,
    CopySelected = 3,
}

/// <summary>What is done with a straight road after it has been laid.</summary>
public enum AdditionalStraightRoadSettings
{
    Default = 0,

    /// <summary>Control nodes that it doesn't need go.</summary>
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

/// <summary>Which ends of a straight road an edit is for.</summary>
public enum StraightRoadNode
{
    All = 0,
    Node1 = 1,
    Node2 = 2,
}

/// <summary>How far the drag of a lane has come that becomes a road.</summary>
public enum ExtrudeState
{
    Default = 0,
    WaitingForDrag = 1,
    IsDrag = 2,
    Creating = 3,
}

/// <summary>Where a traffic light stands, seen by the driver who comes to it.</summary>
public enum LightLocation
{
    Right = 0,
    Left = 1,
    RightLeft = 2,
}

/// <summary>In how many directions a light post shows.</summary>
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

/// <summary>From what a line of parking places is reached.</summary>
public enum ParkingConnectionSourceType
{
    Path = 0,
    Node = 1,

    /// <summary>One node for both ways.</summary>
    SingleNode = 2,
}

public enum ParkingConnectionLaneType
{
    LastLane = 0,
    Custom = 1,
}

/// <summary>On which ways of a parking place cars run as if on rails.</summary>
[Flags]
public enum ParkingPathRailType
{
    None = 0,
    EnterOnly = 1,
    ExitOnly = 2,
    EnterAndExit = EnterOnly | ExitOnly,
}

/// <summary>Whether a line of parking places that is dragged goes on to a grid.</summary>
public enum ParkingPositionSnapType
{
    Disabled = 0,
    Custom = 1,
}

/// <summary>In which steps a line of parking places turns.</summary>
public enum ParkingRotationSnapType
{
    Disabled = 0,

    /// <summary>Of 90 degrees.</summary>
    RightCorner = 1,
    Custom = 2,
}

/// <summary>Whether a line of parking places follows the creator's own preset or one of the shared ones.</summary>
public enum ParkingConfigType
{
    Temp = 0,
    Selected = 1,
}
