namespace Streethaul.Sim.Roads;

// Authored scenes and the road graph store these numbers, so they must not change.

/// <summary>What happens to a car that reaches the node.</summary>
public enum TrafficNodeType
{
    Default = 0,
    Parking = 1,
    TrafficPublicStop = 2,
    DestroyVehicle = 3,
    TrafficArea = 4,
    Idle = 5,
    TriggerLight = 6,
    Trigger = 7,
    TriggerAndDestroy = 8,
}

/// <summary>
/// Which lanes of a node are meant: Right stands for the inner lanes, on which cars arrive, and Left for the external ones.
/// </summary>
[Flags]
public enum TrafficNodeDirectionType
{
    Right = 1,
    Left = 2,
    RightAndLeft = Right | Left,
}

/// <summary>Which paths of a node have waypoints at which cars may be spawned.</summary>
[Flags]
public enum TrafficNodeSubNodeType
{
    None = 0,
    Inner = 1,
    Outer = 2,
}

public enum LaneCountType
{
    Same = 0,
    Custom = 1,
}

/// <summary>Types of vehicles, as flags. A vehicle may use a path or a waypoint if they have a flag in common.</summary>
[Flags]
public enum TrafficGroupType
{
    Default = 1,
    Tram = 2,
    PublicTransport = 4,
    Taxi = 8,
    Vaduv = 16,
    Police = 32,
    Ambulance = 64,
    RoadService = 128,
}

/// <summary>Where a path ends.</summary>
public enum PathConnectionType
{
    TrafficNode = 0,
    PathPoint = 1,
}

/// <summary>The names mislead: BezierCube is a quadratic curve with three points, BezierQuad a cubic one with four.</summary>
public enum PathCurveType
{
    StraightLine = 0,
    BezierCube = 1,
    BezierQuad = 2,
}

public enum PathRoadType
{
    StraightRoad = 0,
    TurnRoad = 1,
}

/// <summary>The direction of a generated path, seen from its first node.</summary>
public enum PathDirectionType
{
    Backward = -1,
    Forward = 0,
    Left = 1,
    Right = 2,
}

/// <summary>How a vehicle drives along its path.</summary>
public enum PathForwardType
{
    Backward = -1,
    Forward = 0,
}

public enum PedestrianNodeType
{
    Default = 0,
    Sit = 1,
    House = 2,
    Idle = 3,
    CarParking = 4,
    TalkArea = 5,
    TrafficPublicStopStation = 6,
    TrafficPublicEntry = 7,
    Trigger = 8,
    TriggerAndDestroy = 9,
    CrosswalkNode = 10,
}

[Flags]
public enum PedestrianGroupType
{
    Default = 1,
    Type2 = 2,
    Type3 = 4,
    Type4 = 8,
    Type5 = 16,
    Type6 = 32,
    Type7 = 64,
    Type8 = 128,
}

public enum NodeShapeType
{
    Circle = 0,
    Square = 1,
    Rectangle = 2,
}

public enum PedestrianAreaShapeType
{
    Square = 0,
    Circle = 1,
}

/// <summary>What a traffic light shows. The default value means red and yellow, not uninitialized.</summary>
public enum LightState
{
    Uninitialized = -1,
    RedYellow = 0,
    Green = 1,
    Yellow = 2,
    Red = 3,
}
