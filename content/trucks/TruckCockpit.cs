namespace Streethaul.Content;

using static CockpitShape;

/// <summary>The inside of the cab with everything in it that moves.</summary>
static class TruckCockpit
{
    public static SceneObject Add(SceneObject truck, PalloweCarController controller)
    {
        var cab = Parts.Shown(truck, CockpitModel.Interior, TruckMaterials.Plain);
        var wheel = Parts.Shown(cab, CockpitModel.SteeringWheelMesh, TruckMaterials.Plain, SteeringWheel).Transform;
        wheel.LocalRotation = Rotations.Euler(SteeringWheelTilt, 0, 0);
        controller.steeringWheel = wheel;

        var dial = Parts.Under(cab, "SpeedDial", SpeedDial);
        dial.Transform.LocalRotation = Rotations.Euler(DialTilt, 0, 0);
        controller.speedArm = Parts.Shown(dial, CockpitModel.Needle, TruckMaterials.Lamp, new(0, 0, -0.004f)).Transform;
        controller.currentSpeedLabel_Dashboard = Label(cab);
        controller.breakLightDash = Parts.Shown(cab, CockpitModel.BrakeLampMesh, TruckMaterials.Lamp, BrakeLamp);

        WetWindscreen.Add(cab);
        var map = Parts.Shown(cab, CockpitModel.ScreenMesh, MapPicture(truck.Scene.Host), Screen);
        map.Transform.LocalRotation = Rotations.Euler(0, ScreenYaw, 0);
        return cab;
    }

    static Material MapPicture(Host host)
    {
        var picture = new Material(Shaders.Text) { Name = "CockpitScreen" };
        picture.SetTexture("_MainTex", DriveViews.Of(host).Map);
        return picture;
    }

    static WorldText Label(SceneObject cab)
    {
        var label = Parts.Under(cab, "SpeedLabel", SpeedLabel);
        label.Transform.LocalRotation = Rotations.Euler(DialTilt, 0, 0);
        return label.Add<WorldText>(t =>
        {
            t.Text = "0";
            t.Size = 0.04f;
        });
    }
}
