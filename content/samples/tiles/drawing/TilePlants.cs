/*
 * Scatters plants over a loose grid and merges their meshes into the given builder. Each grid
 * point is shifted at random, gets a random plant, and is dropped if it lies too close to a taken
 * figure or a drawn mesh.
 */
using Clipper2Lib;

namespace Streethaul.Content.Samples;

/// <summary>Places trees and bushes on the lawn of a tile.</summary>
static class TilePlants
{
    const float Spacing = 3.4f;

    /// <summary>Fills the free parts of the lawn with plants.</summary>
    /// <param name="drawn">Meshes that cover parts of the lawn already.</param>
    public static void Grow(MeshBuilder plants, Vector2 half, PathsD taken, IReadOnlyList<Mesh> drawn)
    {
        // The fixed seed gives the same plants for the same input. A dropped plant skips the later
        // draws, so a change to the taken figures also alters the plants that follow.
        var random = new Random(1);
        // With a half of 12, x takes seven values from -10.7 to 9.7. The shift adds less than a
        // metre, so plants stay about 1.3 m inside the edge.
        for (var x = -half.X + 1.3f; x < half.X - 1; x += Spacing)
            for (var z = -half.Y + 1.3f; z < half.Y - 1; z += Spacing)
            {
                var place = new Vector2(x + random.NextSingle(), z + random.NextSingle());
                var plant = random.Next(5);
                // Numbers below 3 are trees, which need more room than bushes.
                if (taken.Any(figure => IsWithin(figure, place, plant < 3 ? 1.4 : 0.8)) || drawn.Any(mesh => IsCovered(mesh, place)))
                    continue;
                var mesh = plant switch
                {
                    0 or 1 => TreeModels.Limes[random.Next(3)],
                    2 => TreeModels.Birch,
                    _ => TreeModels.Bush,
                };
                plants.Add(mesh, new(place.X, 0, place.Y), random.Next(360));
            }
    }

    /// <summary>
    /// The disc meets the figure if the place is inside it or nearer to its edge than the margin.
    /// Figures are tested one by one, so a ring counts as filled in whichever direction it runs.
    /// </summary>
    static bool IsWithin(PathD figure, Vector2 place, double margin)
    {
        var disc = Clipper.Ellipse(new PointD(place.X, place.Y), margin, margin, 8);
        return Clipper.Intersect([figure], [disc], FillRule.NonZero).Count > 0;
    }

    /// <summary>
    /// Tests the box round each triangle, seen from above, and not its exact shape. A slanting
    /// triangle therefore keeps plants off its whole box, and height plays no part.
    /// </summary>
    static bool IsCovered(Mesh mesh, Vector2 place)
    {
        const float margin = 0.8f;
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var a = mesh.Positions[mesh.Triangles[i]];
            var b = mesh.Positions[mesh.Triangles[i + 1]];
            var c = mesh.Positions[mesh.Triangles[i + 2]];
            var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            if (place.X > min.X - margin && place.X < max.X + margin && place.Y > min.Z - margin && place.Y < max.Z + margin)
                return true;
        }
        return false;
    }
}
