using System.Numerics;

namespace Streethaul.Engine;

/// <summary>What is seen of a state: a clip, or several that are mixed by one or two parameters.</summary>
public sealed record AnimatorMotion
{
    /// <param name="Place">The values of the parameters at which this clip plays alone.</param>
    public readonly record struct Part(string Clip, Vector2 Place);

    public IReadOnlyList<Part> Parts { get; }
    public string? ParameterX { get; }
    public string? ParameterY { get; }

    /// <summary>Otherwise it stays at its end.</summary>
    public bool Loops { get; init; } = true;

    /// <summary>Seconds in which the mixture follows its parameters, for those that jump. 0 is at once.</summary>
    public float Ease { get; init; }

    public AnimatorMotion(string clip) => Parts = [new Part(clip, default)];

    public AnimatorMotion(string parameter, params IReadOnlyList<(string Clip, float Place)> clips)
    {
        Parts = [.. clips.Select(static c => new Part(c.Clip, new Vector2(c.Place, 0)))];
        ParameterX = parameter;
    }

    public AnimatorMotion(string parameterX, string parameterY, params IReadOnlyList<(string Clip, Vector2 Place)> clips)
    {
        Parts = [.. clips.Select(static c => new Part(c.Clip, c.Place))];
        ParameterX = parameterX;
        ParameterY = parameterY;
    }

    /// <summary>How much each part counts: it loses on the way to every other one. The shares add up to 1.</summary>
    public void Weigh(Vector2 place, Span<float> shares)
    {
        var sum = 0f;
        for (var i = 0; i < shares.Length; i++)
        {
            var share = 1f;
            for (var k = 0; k < shares.Length; k++)
            {
                if (k == i)
                    continue;
                var way = Parts[k].Place - Parts[i].Place;
                share = MathF.Min(share, 1 - Vector2.Dot(place - Parts[i].Place, way) / way.LengthSquared());
            }
            sum += shares[i] = MathF.Max(share, 0);
        }
        foreach (ref var share in shares)
            share /= sum;
    }
}
