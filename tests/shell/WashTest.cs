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
