/*
 * Derives broken street lines from sound ones by applying a few randomly picked damages. From
 * copies the waypoints first, so the damages change only these copies, and the same seed and input
 * give the same result.
 */
using System.Numerics;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Tests.Sim;

/// <summary>Faulty street lines, as a broken map may contain them: doubled, of no length, folded back, or crossing themselves.</summary>
static class DamagedStreets
{
    static readonly Action<List<List<Vector3>>, int, Random>[] damages =
    [
        (lines, i, _) => lines.Add([.. lines[i]]),
        (lines, i, _) => lines.Add([.. Enumerable.Reverse(lines[i])]),
        (lines, i, _) => lines[i] = [.. lines[i].Select(_ => lines[i][0])],
        (lines, i, _) => lines[i] = [.. lines[i].SelectMany(point => (Vector3[])[point, point])],
        (lines, i, _) => lines[i].AddRange([.. Enumerable.Reverse(lines[i])]),
        (lines, i, _) => lines[i].RemoveRange(1, lines[i].Count - 1),
        (lines, i, _) => lines[i].Clear(),
        (lines, i, random) => lines[i].Insert(1, lines[i][^1] + new Vector3(random.Next(-40, 40), 0, random.Next(-40, 40))),
        (lines, i, random) => lines[i].Insert(1, lines[i][0] + new Vector3(0.01f * random.NextSingle(), 0, 0.01f)),
        (lines, i, random) => lines[i][random.Next(lines[i].Count)] += new Vector3(random.Next(-900, 900), 0, random.Next(-900, 900)),
        (lines, i, random) => lines.AddRange(
            [.. lines[i].Select(point => (List<Vector3>)[point, point + new Vector3(random.Next(-3, 3), 0, random.Next(-3, 3))])]),
    ];

    public static List<RoadSceneUtils.RawPathData> From(IEnumerable<RoadSceneUtils.RawPathData> sound, int seed)
    {
        // The single generator picks the number of damages, the lines, the damages and their
        // offsets, so another call to it in between changes what a seed yields.
        var random = new Random(seed);
        List<List<Vector3>> lines = [.. sound.Select(line => line.Waypoints.ToList())];
        // The upper bound is exclusive, so there are one to five rounds.
        for (var left = random.Next(1, 6); left > 0; left--)
        {
            var i = random.Next(lines.Count);
            // Several damages insert at index 1 or read the last point, which fails on an emptied
            // line. A round that picks a line of fewer than two points is spent without damage.
            if (lines[i].Count > 1)
                damages[random.Next(damages.Length)](lines, i, random);
        }
        return [.. lines.Select(line => new RoadSceneUtils.RawPathData(line))];
    }
}
