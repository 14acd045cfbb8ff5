/*
 * Supplies the dropdowns of the settings panels with wording for enum values and decides which
 * values they offer. ObjectRows first filters the values of an enum with IsOffered, then asks Find
 * for the text of each one that is left. Where Find returns null, it makes a label from the
 * value's name in the code, so only names that would puzzle a player need an entry. Both tables
 * are filled once and only read afterwards, so calls may come in any order. Neither table affects
 * what is stored in an object, because the dropdown writes the enum value itself and not its text.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Plain names for the choices in the road editor whose names in the code say little to a player.</summary>
static class ChoiceNames
{
    /// <summary>
    /// The keys are boxed enum values, which are equal only if both type and number match. So
    /// TurnCurveType.BezierCube gives "Tight" and PathCurveType.BezierCube gives "One bend",
    /// whatever their numbers are. Two members of one enum with the same number would be a single
    /// key, and the later line would silently replace the earlier one, because the indexer
    /// overwrites instead of throwing. A text may recur in different enums, such as "Both", since a
    /// dropdown shows one enum at a time. Within one enum, texts should differ, or the player can't
    /// tell the options apart.
    /// </summary>
    static readonly Dictionary<Enum, string> all = new()
    {
        // Pieces of road
        [LaneCountType.Same] = "The same number",
        [LaneCountType.Custom] = "They differ",
        [StraightRoadNode.All] = "Both",
        [StraightRoadNode.Node1] = "The first",
        [StraightRoadNode.Node2] = "The second",
        [TurnCurveType.BezierCube] = "Tight",
        [TurnCurveType.BezierQuad] = "Wide",
        [PathCurveType.StraightLine] = "Straight lines",
        [PathCurveType.BezierCube] = "One bend",
        [PathCurveType.BezierQuad] = "Two bends",
        [PathRoadType.StraightRoad] = "Straight on",
        [PathRoadType.TurnRoad] = "A turn",
        [PathDirectionType.Forward] = "Straight on",
        [PathDirectionType.Backward] = "Back",
        [AdditionalStraightRoadSettings.Default] = "Stay as they are",
        [SnapObjectType.TrafficNode] = "Ends of roads",
        [SnapObjectType.PathNode] = "Points of paths",

        // Roundabouts
        [Roundabout.RoundaboutType.SingleInnerNode] = "One at each arm",
        [Roundabout.RoundaboutType.DoubleInnerNodes] = "Two at each arm",
        [Roundabout.GenerationType.InspectorOnly] = "Evenly",
        [Roundabout.GenerationType.Custom] = "By hand",
        [Roundabout.CenterType.Current] = "Stays",
        [Roundabout.CenterType.Calculate] = "Between the roads",
        [Roundabout.RoadType.Default] = "Both ways",
        [Roundabout.RoadType.OnewayIn] = "Only in",
        [Roundabout.RoadType.OnewayOut] = "Only out",

        // Ends of roads and lanes
        [TrafficNodeType.Default] = "Road",
        [TrafficNodeType.Parking] = "Parking place",
        [TrafficNodeType.TrafficPublicStop] = "Bus stop",
        [TrafficNodeType.DestroyVehicle] = "Cars disappear",
        [TrafficNodeType.TrafficArea] = "Area with a queue",
        [TrafficNodeType.Idle] = "Cars wait a while",
        [TrafficNodeType.TriggerLight] = "Calls for green",
        [TrafficNodeType.Trigger] = "Reports cars",
        [TrafficNodeType.TriggerAndDestroy] = "… and removes them",
        [TrafficNodeDirectionType.Right] = "Cars that arrive",
        [TrafficNodeDirectionType.Left] = "Cars that leave",
        [TrafficNodeDirectionType.RightAndLeft] = "Both",
        [TrafficGroupMask.MaskType.Default] = "Everybody",
        [TrafficGroupMask.MaskType.Allowed] = "Only some",
        [TrafficGroupMask.MaskType.Forbidden] = "All but some",
        [TrafficGroupMask.MaskType.CustomGroup] = "A group",
        [TrafficGroupType.Default] = "Ordinary cars",
        [TrafficGroupType.Tram] = "Trams",
        [TrafficGroupType.PublicTransport] = "Buses",
        [TrafficGroupType.Taxi] = "Taxis",
        [TrafficGroupType.Vaduv] = "Your truck",
        [TrafficGroupType.Ambulance] = "Ambulances",
        [TrafficGroupType.RoadService] = "Long vehicles",

        // Lights
        [LightTemplateType.OneWay] = "One side is lit",
        [LightTemplateType.TwoWay] = "Two sides are lit",
        [LightTemplateType.FourWay] = "Four sides are lit",
        [LightLocation.RightLeft] = "Both sides",

        // Crosswalks and walkways
        [PedestrianCornerConnectionType.Disabled] = "None",
        [PedestrianCornerConnectionType.Corner] = "Round the corner",
        [PedestrianCornerConnectionType.Straight] = "Straight across",
        [PedestrianCornerConnectionType.CurvedCorner] = "Along the kerb",
        [CrosswalkConnectionType.CrosswalkConnect] = "Straight across",
        [CrosswalkConnectionType.AlongPath] = "Along the road",
        [PedestrianNodeType.Default] = "Walkway",
        [PedestrianNodeType.Sit] = "Bench",
        [PedestrianNodeType.House] = "Door",
        [PedestrianNodeType.Idle] = "People stand still",
        [PedestrianNodeType.CarParking] = "Parked car",
        [PedestrianNodeType.TalkArea] = "People talk",
        [PedestrianNodeType.TrafficPublicStopStation] = "Bus stop",
        [PedestrianNodeType.TrafficPublicEntry] = "Door of a bus",
        [PedestrianNodeType.Trigger] = "Reports people",
        [PedestrianNodeType.TriggerAndDestroy] = "… and removes them",
        [PedestrianNodeType.CrosswalkNode] = "Crosswalk",
        [PedestrianNodeCreator.MultipleHandleType.Single] = "One node",
        [PedestrianNodeCreator.MultipleHandleType.All] = "All selected",
        [PedestrianNodeCreator.NodeButtonType.Delete] = "Removes",
        [PedestrianNodeCreator.NodeButtonType.Unselect] = "Lets go",
        [PedestrianNodeCreator.AttachType.Collider] = "Solid ground",
        [PedestrianNodeCreator.AttachType.Mesh] = "What one sees",
        [PedestrianNodeCreator.AutoSplitConnectionType.Disabled] = "Never",
        [PedestrianNodeCreator.AutoSplitConnectionType.CustomAngle] = "On straight ways",
        [PedestrianNodeCreator.ShowHandleType.OnlyCreated] = "Laid by hand",
        [PedestrianNodeCreator.ShowHandleType.OnlySelected] = "Selected",
        [PedestrianNodeCreator.ShowPathType.OnlyCreated] = "Laid by hand",
        [PedestrianNodeCreator.ShowPathWidthType.Current] = "Their own",
        [PedestrianNodeCreator.ShowPathWidthType.Selected] = "That of new ones",

        // Parking places, and areas before which cars queue
        [ParkingPathRailType.None] = "Never",
        [ParkingPathRailType.EnterOnly] = "On the way in",
        [ParkingPathRailType.ExitOnly] = "On the way out",
        [ParkingPathRailType.EnterAndExit] = "In and out",
        [ParkingPositionSnapType.Disabled] = "No",
        [ParkingPositionSnapType.Custom] = "Yes",
        [ParkingRotationSnapType.Disabled] = "No",
        [ParkingRotationSnapType.RightCorner] = "Right angles",
        [ParkingRotationSnapType.Custom] = "Yes",
        [TrafficAreaAuthoring.NodePlaceType.Default] = "Cars that arrive",
        [TrafficAreaAuthoring.NodePlaceType.ForceRightLane] = "Lanes on the right",
        [TrafficAreaAuthoring.NodePlaceType.ForceLeftLane] = "Lanes on the left",
        [TrafficAreaNodeType.Default] = "Inside",
        [TrafficAreaAuthoring.ButtonSelectType.Disabled] = "Does nothing",
    };

    /// <summary>These do nothing without other objects, which only the author of a scene can add.</summary>
    static readonly HashSet<Enum> forAuthors =
    [
        TrafficNodeType.TriggerLight,
        TrafficNodeType.Trigger,
        TrafficNodeType.TriggerAndDestroy,
        PedestrianNodeType.Trigger,
        PedestrianNodeType.TriggerAndDestroy,
    ];

    /// <summary>
    /// Returns true for any value that isn't listed in forAuthors, so a new enum member is offered
    /// until it is added there. False doesn't hide a value everywhere: ObjectRows still lists the
    /// one that the object has now, as otherwise its dropdown couldn't find the current choice
    /// among the options. For example, a node of type PedestrianNodeType.Trigger shows "Reports
    /// people" and can be changed to another type, while a node of type Sit isn't offered Trigger.
    /// That is why the values in forAuthors have texts in the table above too.
    /// </summary>
    public static bool IsOffered(Enum choice) => !forAuthors.Contains(choice);

    /// <summary>Returns null if the choice's name in the code is clear enough.</summary>
    public static string? Find(Enum choice) => all.GetValueOrDefault(choice);
}
