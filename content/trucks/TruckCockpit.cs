/*
 * Builds the cab's interior under one object and gives its moving parts to the truck's controller.
 * The wheel, needle, speed label and brake lamp are stored in the controller's fields, and the
 * signal arrows join the light controller's lamps. The light controller must therefore exist, with
 * its lamps assigned, before Add is called.
 */
namespace Streethaul.Content;

using static CockpitShape;

/// <summary>Adds the inside of the cab and its moving parts.</summary>
static class TruckCockpit
{
    public static SceneObject Add(SceneObject truck, PalloweCarController controller)
    {
        var cab = Parts.AddMesh(truck, CockpitModel.Interior, TruckMaterials.Plain);
        var wheel = Parts.AddMesh(cab, CockpitModel.SteeringWheelMesh, TruckMaterials.Plain, SteeringWheel).Transform;
        wheel.LocalRotation = Rotations.Euler(SteeringWheelTilt, 0, 0);
        controller.steeringWheel = wheel;

        var dial = Parts.AddChild(cab, "SpeedDial", SpeedDial);
        dial.Transform.LocalRotation = Rotations.Euler(DialTilt, 0, 0);
        // A child of the tilted dial, so the needle shares its tilt and the offset of 0.004 runs
        // along the dial's own axis.
        controller.speedArm = Parts.AddMesh(dial, CockpitModel.Needle, TruckMaterials.Lamp, new(0, 0, -0.004f)).Transform;
        controller.currentSpeedLabel_Dashboard = Label(cab);
        controller.breakLightDash = Parts.AddMesh(cab, CockpitModel.BrakeLampMesh, TruckMaterials.Lamp, BrakeLamp);

        AddSignalLamps(cab, controller.palloweLightController!);

        WetWindscreen.Add(cab);
        var map = Parts.AddMesh(cab, CockpitModel.ScreenMesh, MapPicture(truck.Scene.Host), Screen);
        map.Transform.LocalRotation = Rotations.Euler(0, ScreenYaw, 0);
        return cab;
    }

    static void AddSignalLamps(SceneObject cab, PalloweLightController lights)
    {
        var left = Parts.AddMesh(cab, CockpitModel.ArrowLeft, TruckMaterials.Lamp, SignalLamp(-1));
        var right = Parts.AddMesh(cab, CockpitModel.ArrowRight, TruckMaterials.Lamp, SignalLamp(1));
        // Builds a longer array with the arrow at the end, so it is switched with the outer lamps.
        // If TruckLights.Add ran later, it would replace these arrays and the arrows would drop
        // out.
        lights.leftTurnLights = [.. lights.leftTurnLights, left];
        lights.rightTurnLights = [.. lights.rightTurnLights, right];
    }

    static Material MapPicture(Host host)
    {
        // Made anew for each cab, because the map texture belongs to one host; a shared material
        // would show one game's map in another.
        var picture = new Material(Shaders.Text) { Name = "CockpitScreen" };
        picture.SetTexture("_MainTex", DriveViews.Of(host).Map);
        return picture;
    }

    static WorldText Label(SceneObject cab)
    {
        var label = Parts.AddChild(cab, "SpeedLabel", SpeedLabel);
        label.Transform.LocalRotation = Rotations.Euler(DialTilt, 0, 0);
        return label.Add<WorldText>(t =>
        {
            t.Text = "0";
            t.Size = 0.04f;
        });
    }
}
