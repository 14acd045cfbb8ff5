using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Measures how long the main thread takes to add a piece of ground during a drive. The time of the worker task that prepares it is left
/// out.
/// </summary>
static class GroundCost
{
    const int Side = 32, Pieces = 60, StepsToAdd = 3;

    public static void Run()
    {
        using var host = new Host();
        var scene = host.Load("Ground", static _ => { });
        var ground = Grid();
        var costs = new List<double>();
        for (var i = 0; i < Pieces; i++)
        {
            var idle = Steps(host);
            costs.Add(Stopwatches.Once(() => Add(scene, ground, i)) + Steps(host) - idle);
        }
        Figures.Show($"adding a ground of {Side * Side * 2} triangles to the physics", Figures.Median(costs), 0.3, "ms");
    }

    /// <summary>
    /// Runs a few frames, with pauses between them in which the worker task can continue. Returns how long the frames took, in
    /// milliseconds.
    /// </summary>
    static double Steps(Host host)
    {
        var sum = 0.0;
        for (var i = 0; i < StepsToAdd; i++)
        {
            sum += Stopwatches.Once(() => host.Step(host.Time.FixedDelta));
            Thread.Sleep(10);
        }
        return sum;
    }

    static void Add(Scene scene, Mesh mesh, int number)
    {
        var o = scene.Create("Ground");
        o.Transform.Position = new Vector3(number % 10 * Side, 0, number / 10 * Side);
        o.Add<MeshCollider>(c => c.Mesh = mesh);
    }

    static Mesh Grid()
    {
        var mesh = new Mesh { Positions = new Vector3[(Side + 1) * (Side + 1)], Triangles = new int[Side * Side * 6] };
        for (var i = 0; i < mesh.Positions.Length; i++)
            mesh.Positions[i] = new Vector3(i % (Side + 1), 0, i / (Side + 1));
        for (var i = 0; i < Side * Side; i++)
        {
            var corner = i / Side * (Side + 1) + i % Side;
            ReadOnlySpan<int> square = [corner, corner + Side + 1, corner + Side + 2, corner, corner + Side + 2, corner + 1];
            square.CopyTo(mesh.Triangles.AsSpan(i * 6));
        }
        mesh.RecalculateBounds();
        return mesh;
    }
}
