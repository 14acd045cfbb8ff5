using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class VehicleLooksTest
{
    public static TheoryData<string> ClosedModels => [.. Models.Keys];

    static Dictionary<string, Mesh> Models =>
        CarKinds.All.Select(kind => kind.Model.BodyWithWheels)
            .Concat([TrailerModels.TrailerBox, TrailerModels.TrailerBoxRefrigerated, TrailerModels.Dumper])
            .ToDictionary(mesh => mesh.Name);

    [Theory]
    [MemberData(nameof(ClosedModels))]
    public void A_vehicle_that_has_turned_over_hides_the_ground(string name)
    {
        var mesh = Models[name];
        var undersides = Enumerable.Range(0, mesh.Triangles.Length / 3)
            .Select(i => mesh.Triangles.AsSpan(3 * i, 3).ToArray())
            .Where(triangle => mesh.Normals[triangle[0]].Y < -0.1f)
            .Select(triangle => Array.ConvertAll(triangle, corner => new Vector2(mesh.Positions[corner].X, mesh.Positions[corner].Z)))
            .ToList();
        var (min, max) = (mesh.Bounds.Min, mesh.Bounds.Max);
        for (var x = -0.7f; x <= 0.7f; x += 0.2f)
            for (var z = min.Z + 0.8f; z <= max.Z - 0.8f; z += 0.25f)
                Assert.True(undersides.Exists(corners => Covers(corners, new(x, z))), $"One sees through it at {x:f1}, {z:f2}.");
    }

    static bool Covers(Vector2[] corners, Vector2 place)
    {
        float Side(int i) => Cross(corners[(i + 1) % 3] - corners[i], place - corners[i]);
        return (Side(0) >= 0 && Side(1) >= 0 && Side(2) >= 0) || (Side(0) <= 0 && Side(1) <= 0 && Side(2) <= 0);
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>A lamp in the truck's paint would shine the brighter the dirtier the truck is.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dirt_covers_the_whole_truck_and_lights_no_lamp(bool isDriven)
    {
        using var host = new Host();
        SceneObject truck = null!;
        host.Load("Truck", scene => truck = isDriven ? scene.Create(PlayerTruck.Template) : ShownTruck.Add(scene, Vector3.Zero, 0));
        Material[] dirty = [TruckMaterials.PaintOf(host), TruckMaterials.UnpaintedOf(host)];
        Mesh[] outside =
        [
            TruckModel.Body, TruckModel.Windows, TruckLamps.Glass,
            WheelModel.Left, WheelModel.Right, WheelModel.TwinLeft, WheelModel.TwinRight,
        ];
        var shown = truck.GetInChildren<MeshRenderer>(includeInactive: true).Where(part => outside.Contains(part.Mesh)).ToList();
        Assert.Equal(outside.Length, shown.Count);
        Assert.All(shown, part => Assert.Contains(part.Material, dirty));
        Assert.All(outside, static mesh => Assert.DoesNotContain(mesh.Colors, static color => color.A == Surface.Lamp));
    }
}
