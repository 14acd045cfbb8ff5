using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class WashTest : IDisposable
{
    const float CameraDistance = 9, CleanEnough = 0.8f;

    readonly Host host = new();
    readonly WearMask mask = new();
    readonly SprayedMesh truck;

    public WashTest()
    {
        var scene = host.Load("Wash", static _ => { });
        truck = new SprayedMesh(scene.Create("Truck").Transform, TruckModel.Body);
        mask.Begin(wear: 1);
    }

    public void Dispose() => host.Dispose();

    /// <summary>The wash used to call a truck spotless while its front was still brown.</summary>
    [Fact]
    public void A_truck_that_counts_as_clean_looks_clean_from_all_sides()
    {
        for (var yaw = 0; mask.CleanRatio < CleanEnough; yaw += 6)
        {
            Assert.InRange(yaw, 0, 360 * 12); // players would not wash for longer
            foreach (var place in Seen(yaw, halfWidth: 0.6f))
                mask.Brush(place);
        }
        foreach (var yaw in (int[])[0, 90, 180, 270])
            Assert.InRange(Seen(yaw, halfWidth: 3).Average(DirtAt), 0, 0.6f); // the roof and the parts behind the tanks stay dirty
    }

    [Theory]
    [InlineData(CleanEnough, 0)]
    [InlineData(0.4f, 1)]
    public void After_a_wash_body_and_windows_are_both_clean_or_as_dirty_as_before(float share, float dirt)
    {
        using var game = Hubs.Start();
        var scene = game.ActiveScene!;
        Material body = new(Shaders.Lit), windows = new(Shaders.Lit);
        var wash = scene.Create("Wash").Add<PowerWashOperation>(w =>
        {
            w.garageCamera = scene.Create("Eye").Add<Camera>();
            w.truckSurface = truck;
            w.wearTexture = mask;
            w.truckMaterial = body;
            w.truckWindowMaterial = windows;
        });
        Game.Instance.Player.Trucks.Truck_SetActiveTruckWear(1);
        wash.ActivateOperation();
        for (var yaw = 0; mask.CleanRatio < share; yaw += 6)
            foreach (var place in Seen(yaw, halfWidth: 0.6f))
                mask.Brush(place);
        wash.ToggleOperationOn();
        game.StepFor(0.3f, 0.02f);
        wash.EndOperation();
        game.StepFor(1.5f, 0.02f);
        Assert.Equal((dirt, dirt), (body.GetFloat(Game_Static.SHADER_PROPERTY_WEAR), windows.GetFloat(Game_Static.SHADER_PROPERTY_WEAR)));
        Assert.Equal(1, DirtAt(Seen(0, 0.1f).First()));
        Assert.Equal(dirt, Game.Instance.Player.Trucks.Truck_GetActiveTruckWear());
    }

    /// <summary>Points of the truck within a stripe in the middle of the picture.</summary>
    /// <param name="yaw">The camera's angle around the truck, in degrees.</param>
    IEnumerable<Vector2> Seen(float yaw, float halfWidth)
    {
        var rotation = Rotations.Euler(8, yaw, 0);
        var eye = new Vector3(0, 1.9f, 0) - Vector3.Transform(Vector3.UnitZ, rotation) * CameraDistance;
        for (var x = -halfWidth; x <= halfWidth; x += 0.1f)
            for (float y = -2; y <= 2; y += 0.1f)
                if (truck.Hit(new Ray(eye, Vector3.Transform(new Vector3(x, y, CameraDistance), rotation).Normalized()), 15, out var place))
                    yield return place;
    }

    float DirtAt(Vector2 place)
    {
        var texel = (int)(place.X * WearMask.Size) + WearMask.Size * (int)(place.Y * WearMask.Size);
        return mask.Texture.Bytes[2 * texel + 1] / 255f;
    }
}
