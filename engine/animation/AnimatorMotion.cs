using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The movement of a state: one clip, or several that are mixed by one or two parameters.</summary>
public sealed record AnimatorMotion
{
    /// <param name="Place">The values of the parameters at which only this clip is visible.</param>
    public readonly record struct Part(string Clip, Vector2 Place);

    public IReadOnlyList<Part> Parts { get; }
    public string? ParameterX { get; }
    public string? ParameterY { get; }

    /// <summary>Whether the movement repeats. If not, it stops at its end.</summary>
    public bool Loops { get; init; } = true;

    /// <summary>The seconds in which the mixture follows a sudden change of the parameters.</summary>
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

    /// <summary>
    /// Calculates the share of each clip at the given parameters. A share falls from 1 at the clip's own place to 0 at the place of
    /// any other clip. The shares add up to 1.
    /// </summary>
    public void Weigh(Vector2 parameters, Span<float> shares)
    {
        var sum = 0f;
        for (var i = 0; i < shares.Length; i++)
        {
            var share = 1f;
            for (var k = 0; k < shares.Length; k++)
            {
                if (k == i)
                    continue;
                var offset = Parts[k].Place - Parts[i].Place;
                share = MathF.Min(share, 1 - Vector2.Dot(parameters - Parts[i].Place, offset) / offset.LengthSquared());
            }
            shares[i] = MathF.Max(share, 0);
            sum += shares[i];
        }
        foreach (ref var share in shares)
            share /= sum;
    }
}
