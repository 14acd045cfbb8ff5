using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Traffic light posts of a town. Their lamps show the lights that the cars and pedestrians of their junction obey.</summary>
static class TownLights
{
    public static readonly Template TrafficLight = Post(
        "TrafficLight",
        Props.TrafficLight,
        TrafficLightModel.Red,
        TrafficLightModel.Amber,
        TrafficLightModel.Green);

    public static readonly Template PedestrianLight = Post(
        "PedestrianLight",
        Props.PedestrianLight,
        PedestrianLightModel.Red,
        null,
        PedestrianLightModel.Green);

    /// <summary>Two groups of lights that are green in turn. A cycle takes 40 s.</summary>
    public static readonly SharedLightStateContainer Cycles = CreateCycles();

    /// <summary>Creates a copy for a scene that changes the cycles.</summary>
    public static SharedLightStateContainer CreateCycles() => new()
    {
        Name = "Town",
        stateArray =
        [
            new()
            {
                States = [new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 21), new(LightState.RedYellow, 1)]
            },
            new()
            {
                States =
                [
                    new(LightState.Red, 19), new(LightState.RedYellow, 1),
                    new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)
                ]
            },
        ],
    };

    static Template Post(string name, Prop prop, Mesh red, Mesh? amber, Mesh green) => new(name, o =>
    {
        o.Layer = Layers.Props;
        prop.Fill(o);
        var post = o.Add<TrafficLightObject>();
        var frame = TrafficLightConverterUtils.CreateFrame(post, 0);
        frame.redLight = Lamp(frame.Object, red);
        frame.yellowLight = amber is null ? null : Lamp(frame.Object, amber);
        frame.greenLight = Lamp(frame.Object, green);
        post.AddFrame(0, frame);
        o.Add<TrafficLightObjectAuthoring>(a => a.trafficLightObject = post);
    });

    static SceneObject Lamp(SceneObject frame, Mesh mesh)
    {
        var lamp = Parts.AddShadowless(frame, mesh, TruckMaterials.Lamp);
        lamp.SetActive(false);
        return lamp;
    }
}
