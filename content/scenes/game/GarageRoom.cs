/*
 * Furnishes the garage hall and builds the yard that lies to its east. Add places the hall, the
 * ceiling, the furniture and the truck's bay, then calls AddYard, and adds one more mesh at night.
 * Nearly everything goes through Show, which parents a mesh to the room, gives it the plain
 * material and turns it. Callers that need something else change the object it returns.
 */
namespace Streethaul.Content;

using static GarageHall;

/// <summary>The garage's hall with its furniture, and the yard outside.</summary>
static class GarageRoom
{
    /// <summary>Furniture along the southern wall, from left to right as seen from inside.</summary>
    static readonly (Mesh Mesh, float X)[] alongWindows =
    [
        (GarageThings.Drums, 11.6f), (GarageThings.Shelf, 8.3f), (GarageThings.ToolCabinet, 5.2f),
        (GarageThings.Workbench, 2.6f), (GarageThings.Tyres, -1.2f),
        (GarageThings.Shelf, -5), (GarageThings.Drums, -8.2f),
    ];

    /// <summary>
    /// Only Z varies here, since these pieces stand along the eastern wall. Add turns them by -90
    /// degrees and keeps them 0.45 off the wall.
    /// </summary>
    static readonly (Mesh Mesh, float Z)[] besideGate =
        [
            (GarageThings.ToolCabinet, 0.9f), (GarageThings.Workbench, 3.3f),
            (GarageThings.Tyres, 6.2f), (GarageThings.Shelf, 10), (GarageThings.Drums, 13.2f)
        ];

    static readonly Material night = new(Shaders.Unlit) { Name = "GarageNight", IsTransparent = true, IsDoubleSided = true };

    public static void Add(Scene scene, Vector3 truckPlace, float truckHeading)
    {
        var room = scene.Create("Room");
        Show(room, Mesh, default, 0);
        // The sun shines from above, so a ceiling that cast a shadow would darken the whole hall.
        Show(room, Ceiling, default, 0).Get<MeshRenderer>()!.CastsShadow = false;
        foreach (var (mesh, x) in alongWindows)
            Show(room, mesh, new(x, 0, South + 0.45f), 0);
        // The bay takes the truck's own place and heading, so the two stay lined up when the truck
        // is moved.
        Show(room, GarageThings.Bay, truckPlace, truckHeading);
        foreach (var (mesh, z) in besideGate)
            Show(room, mesh, new(East - 0.45f, 0, z), -90);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(6.4f, -3.4f), (7.4f, -2.2f), (-2.6f, -5)])
            Props.Cone.Place(scene, new(x, 0, z), 20);
        AddYard(scene, room);
        if (FixedHour.IsNight(scene.Host))
            Parts.AddShadowless(room, Night, night);
    }

    static void AddYard(Scene scene, SceneObject room)
    {
        var ground = new MeshBuilder();
        // The asphalt's top at -0.05 is the underside of the green strip, whose top is at 0. The
        // surfaces therefore don't coincide and can't flicker.
        ground.Box(new(East, -0.3f, -60), new(90, -0.05f, 40), StreetPieces.Asphalt);
        ground.Box(new(44, -0.05f, -60), new(90, 0, 40), Color.Hex("8fb560"));
        Show(room, ground.ToMesh("Yard"), default, 0);
        Show(room, TrailerModels.TrailerBox, new(25, 0, -17), 62);
        // Wheel positions are relative to the trailer, so they are turned by its 62 degrees first
        // and then moved to its place. Place and angle must match the trailer's line above.
        foreach (var wheel in TrailerShape.Wheels)
            Show(room, WheelModel.Right, new Vector3(25, 0, -17) + Vector3.Transform(wheel, Rotations.Yaw(62)), 62);
        // Three tree models alternate in two staggered rows. For i = 3 that is the first model
        // again, at X = 46 + 3 = 49 and Z = -48 + 27 = -21, turned by 210 degrees.
        for (var i = 0; i < 6; i++)
            Props.Trees[i % 3].Place(scene, new(46 + i % 2 * 3, 0, -48 + i * 9), i * 70);
        // The three houses share one mesh and differ only in place and wall paint, which is set on
        // each renderer and not on the shared material.
        var house = new HouseModel(6, 4, Roof.Hip, 1);
        foreach (var (z, color) in (ReadOnlySpan<(float, int)>)[(-46, 1), (-26.5f, 5), (-7, 2)])
        {
            var walls = Show(room, house.Mesh, new(66, 0, z), -90).Get<MeshRenderer>()!;
            walls.Material = CityMaterials.MediumBuilding;
            walls.Properties = CityMaterials.WallPaints[color];
        }
    }

    static SceneObject Show(SceneObject room, Mesh mesh, Vector3 position, float yaw)
    {
        var o = Parts.AddMesh(room, mesh, CityMaterials.Plain, position);
        o.Transform.LocalRotation = Rotations.Yaw(yaw);
        return o;
    }
}
