namespace Streethaul.Content;

/// <summary>
/// All kinds of road vehicles side by side, by day or by night. One row shows their fronts, the other their rears with all lamps lit.
/// </summary>
static class VehiclesScene
{
    const float ColumnDistance = 3.5f, RowDistance = 10;

    public static void Fill(Scene scene, bool isNight)
    {
        PlainStage.AddSun(scene, s => s.Night = isNight ? 1 : 0);
        var camera = scene.Create("Camera");
        camera.Transform.Place(new(1, 6.5f, -4.5f - 2.4f * CarKinds.All.Count), Rotations.Look(new(0, -0.26f, 1)));
        camera.Add<Camera>(c => c.Effects = new ScreenEffects());
        PlainStage.AddAsphalt(scene);
        for (var i = 0; i < CarKinds.All.Count; i++)
        {
            var x = (i - (CarKinds.All.Count - 1) / 2f) * ColumnDistance;
            AddCar(scene, i, new(x, 0, -RowDistance / 2), 205);
            SwitchLampsOn(AddCar(scene, i, new(x, 0, RowDistance / 2), 25));
        }
    }

    static ShownCar AddCar(Scene scene, int kind, Vector3 place, float yaw)
    {
        var model = CarKinds.All[kind].Model;
        var car = scene.Create(model.Name);
        car.Transform.Place(place, Rotations.Yaw(yaw));
        return new ShownCar(car, model, CarKinds.All[kind].PaintFor(kind));
    }

    static void SwitchLampsOn(ShownCar car)
    {
        foreach (var lamp in (SceneObject[])[.. car.BrakingLights, .. car.ReverseLights, .. car.LeftBlinkers, .. car.RightBlinkers])
            lamp.SetActive(true);
    }
}
