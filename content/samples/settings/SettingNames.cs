namespace Streethaul.Content.Samples;

/// <summary>Plain names for the settings in the menus and in the road editor. The keys are the names from the code.</summary>
static class SettingNames
{
    static readonly Dictionary<string, string> all = new()
    {
        // City
        ["Simulation Type"] = "Bodies of cars and people",
        ["None"] = "None",
        ["EntityPhysics"] = "Solid",
        ["Cull Physics"] = "Bodies only near the player",

        // Traffic
        ["Has Traffic"] = "Cars",
        ["Car Visual Damage System Support"] = "Cars twitch when they are hit",
        ["Change Lane Support"] = "Cars change lanes",
        ["Traffic Public Support"] = "Buses",
        ["Train Support"] = "Trains",
        ["Trailer Support"] = "Trailers",
        ["Traffic Parking Support"] = "Cars park",
        ["Anti Stuck Support"] = "Cars that are stuck disappear",
        ["Avoidance Support"] = "Cars back off when they are stuck",
        ["Rail Movement Support"] = "Trams and trains keep to their rails",
        ["Car Hit Collision Reaction"] = "Cars notice when they hit each other",
        ["Wheel System Support"] = "Wheels turn",
        ["Vehicle Light Support"] = "Lights on cars",

        // People
        ["Has Pedestrian"] = "People",
        ["Pedestrian Trigger System Support"] = "People run from shots",
        ["Navigation Support"] = "People walk round what is in their way",
        ["Talking Support"] = "People talk to each other",
        ["Bench System Support"] = "People sit on benches",
        ["Invoke Spawn Event"] = "Report everybody who appears",
        ["Runtime Custom Npc"] = "Let in people of the scene's own",
        ["Props Physics"] = "Lamps and hydrants can be knocked over",
        ["Props Damage System Support"] = "Lamps and hydrants break",
        ["Health System Support"] = "Cars and people can be hurt",

        // Player
        ["Player Agent Type"] = "You are",
        ["Player"] = "Somebody on foot",
        ["FreeFlyCamera"] = "A flying camera",
        ["PlayerTrafficControl"] = "A backseat driver",
        ["Immediate Enter Car"] = "Get into cars at once",
        ["Bullet Support"] = "Guns",
        ["Bullet Collision Type"] = "Bullets",
        ["CalculateCollision"] = "Fly",
        ["Raycast"] = "Hit at once",
        ["Shoot Direction Source"] = "Aim with",
        ["Joystick"] = "The stick alone",
        ["CrossHair"] = "A crosshair",
        ["Max Target Distance"] = "The crosshair holds on to people within (m)",
        ["Max Capture Angle"] = "… and within (degrees)",
        ["Default Aim Point Distance"] = "Distance of the crosshair (m)",
        ["Default Aim Point Y Position"] = "Height of the crosshair (m)",
        ["Chasing Cars Support"] = "The police chase you",
        ["Hide U I"] = "Hide all panels",
        ["Show Fps"] = "Show frames a second",

        // Numbers of cars and people
        ["Preferable Count"] = "Cars",
        ["Max Cars Per Node"] = "Most cars for each place to start (0: any)",
        ["Max Parking Cars Count"] = "Most parked cars",
        ["Min Spawn Delay"] = "Seconds until new cars, at least",
        ["Max Spawn Delay"] = "Seconds until new cars, at most",
        ["Min Spawn Car Distance"] = "Metres between new cars",
        ["Min Pedestrian Count"] = "People",
        ["Max Pedestrian Per Node"] = "Most people for each place to start (0: any)",
        ["Max Spawn Count By Iteration"] = "Most who appear at once",
        ["Ragdoll Pool Size"] = "Most who lie on the ground at once, of each look",

        // The road editor's own settings
        ["Only Short Names"] = "Numbers instead of names",
        ["Show Movement Handlers"] = "Handles",
        ["Show Light Info"] = "Groups of lights",
        ["Select After Creation"] = "Select what was put down",
        ["Snap On Create"] = "New roads follow the ground",
        ["Additional Settings"] = "New straight roads",
        ["Strip Nodes"] = "Thin out",
        ["Generate Spawn Nodes"] = "Cars appear there",
        ["Auto Merge Nodes"] = "Ends catch each other",
        ["Auto Move Merged Nodes"] = "Neighbours follow",
        ["Auto Recalculate External Paths"] = "… and the paths to them",
        ["Auto Generate Crossing"] = "Crossroads where lanes part",
        ["Add Half Offset Object"] = "… half a step aside",
        ["Auto Snap Custom Size"] = "… of metres",
        ["Snap Object Type"] = "… for",
        ["Auto Round Rotation"] = "Turn in steps",
        ["Round Angle"] = "… of degrees",
        ["Min Strip Angle"] = "Thin out bends below (°)",
        ["Min Strip Distance"] = "… but keep a point every (m)",
        ["Min Spawn Node Offset"] = "Metres between new cars",
        ["Debug Cast"] = "Show rays to the ground",

        // Traffic lights
        ["Start Time Offset"] = "Seconds after green begins",
        ["Enabled Duration"] = "Seconds of its own green",
        ["Selected Light Template Type"] = "Looks",
        ["Light Location"] = "Stands on the",
        ["Min Traffic Nodes Count For Add Light"] = "Ends that need lights",
        ["Add Pedestrian Lights"] = "Lights for people",
        ["Add Traffic Lights"] = "Lights for cars",
        ["Common Light Object Data"] = "All ends",
        ["Light Object Datas"] = "Single ends",
        ["Traffic Light Offset"] = "Moved",
        ["Pedestrian Light Offset"] = "For people, moved",

        // Walkways that are laid by hand
        ["Multiple Handle Type"] = "Dragging moves",
        ["Unselect Selected"] = "A second click lets go",
        ["Node Button Type"] = "The Delete key",
        ["Auto Snap Position"] = "Move in steps",
        ["Snap Value"] = "… of metres",
        ["Auto Attach To Surface"] = "Follow the ground",
        ["Connect With Previous Node"] = "Join to the last node",
        ["Auto Select Connected Node"] = "Select what was joined",
        ["Allow Connect Traffic Node"] = "Join to roads",
        ["Auto Split Connection"] = "Come between others",
        ["Custom Split Angle"] = "… on ways that bend up to (°)",
        ["Auto Rejoin Line"] = "Close the gap of a removed node",
        ["Max Path Width"] = "Width on each side (m)",
        ["Show Handlers"] = "Nodes can be dragged",
        ["Show Handle Type"] = "… which ones",
        ["Show Path"] = "Show the ways",
        ["Show Path Type"] = "… of which nodes",
        ["Show Border Routes"] = "Show their borders",
        ["Show Path Width Type"] = "… at which width",
        ["Show Traffic Node Connection"] = "Show to which road nodes belong",
        ["Show Unique Info"] = "Show what is special about nodes",
        ["Show Full Description"] = "… in whole words",
        ["Show Only On Cursor"] = "… only at the pointer",
        ["Pedestrian Node Type"] = "Kind",
        ["Pedestrian Node Shape Type"] = "Shape",
        ["Can Spawn In View"] = "People appear in view",
        ["Current Pedestrian Node Area Settings"] = "Talk area",
        ["Has Movement Random Offset"] = "People spread out",

        // Routes of buses and trams
        ["Source Offset"] = "New lane changes start at (m)",
        ["Target Offset"] = "… and end at (m)",
        ["Distance Beetween Parallel Nodes"] = "… to lanes within (m)",
        ["Show Only Related Nodes"] = "Offer only lanes at its ends",
        ["Max Vehicle Count"] = "Most vehicles",
        ["Prefered Interval Distance"] = "Metres between vehicles",
        ["Ignore Camera"] = "Vehicles appear in view",
        ["Traffic Public Type"] = "Kind",
        ["Train"] = "Tram",

        // Parking places and stops
        ["Place Traffic Node Type"] = "Kind",
        ["Traffic Group Mask"] = "Who may use it",
        ["Parking Traffic Node Weight"] = "How often cars choose them",
        ["Node Custom Achieve Distance"] = "Reached within (m)",
        ["Place Count"] = "Number of places",
        ["Parking Place Start Offset"] = "Before the first place (m)",
        ["Parking Place Spacing Offset"] = "Metres between places",
        ["Rail Type"] = "Cars keep to the path",
        ["Position Snap Type"] = "Drag in steps",
        ["Snap Offset"] = "… moved",
        ["Position Snap"] = "… of metres",
        ["Rotation Snap Type"] = "Turn in steps",
        ["Rotation Snap Angle"] = "… of degrees",
        ["Add Parking Pedestrian Nodes"] = "People get in and out there",
        ["Parking Pedestrian Node Type"] = "… at nodes of this kind",
        ["Parking Pedestrian Node Weight"] = "How often people go there",
        ["Auto Connect Nodes"] = "People walk along there",
        ["Parking Node Offset"] = "People stand, from the car",
        ["Parking Enter Node Offset"] = "… and get in, from the car",
        ["Initial Path Speed Limit"] = "Speed there (km/h)",

        // Areas before which cars queue
        ["Max Queue Count"] = "Most cars that wait",
        ["Max Skip Enter Order Count"] = "Cars that leave before one comes in",
        ["Has Exit Order"] = "Cars leave in the order they came",
        ["Allow Duplicate Nodes"] = "Lanes can have several roles",
        ["Draw Connection"] = "Show the area",
        ["Draw Connection Lines"] = "… with lines",
        ["Show Traffic Area Node Type"] = "… only the role",
        ["Show Scene Nodes"] = "Show other lanes",
        ["Select Type"] = "A click",
        ["Select Node"] = "Gives a role",
        ["Remove Node"] = "Takes roles away",
        ["New Node Type"] = "… this one",
        ["Enter"] = "Way in",
        ["Queue"] = "Cars wait",
        ["Exit"] = "Way out",
    };

    public static bool Has(string name) => all.ContainsKey(name);

    public static string Of(string name) => all.GetValueOrDefault(name, name);
}

/// <summary>Replaces the text of a label by the plain name of its setting.</summary>
sealed class PlainName : SceneComponent
{
    protected override void FirstFrame()
    {
        var label = Get<Label>()!;
        label.Text = SettingNames.Of(label.Text);
    }
}
