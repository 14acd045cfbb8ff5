using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>One drawn particle: a square that faces the viewer, or a streak along <see cref="Stretch"/>.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct ParticleSprite(Vector3 Position, float Size, Vector3 Stretch, uint Color);

/// <summary>
/// Throws out small flat pieces: rain, confetti, exhaust. Set the values, then <see cref="Play"/>; all of them may
/// change while it runs.
/// </summary>
public class Particles : SceneComponent
{
    public Color StartColor = Color.White;

    /// <summary>When not empty, each piece takes one of these.</summary>
    public Color[] Colors = [];

    /// <summary>Pieces a second, and how many come at once with <see cref="Play"/>.</summary>
    public float Rate = 10;
    public int Burst;

    /// <summary>Seconds a piece lives.</summary>
    public float Lifetime = 2;

    /// <summary>Seconds until no new pieces come; 0 is without end.</summary>
    public float Duration;

    /// <summary>Pieces start somewhere in this box, in the object's space.</summary>
    public Vector3 Box;

    /// <summary>Metres a second, in the object's space, and how much each piece may differ.</summary>
    public Vector3 Velocity = Vector3.UnitY, VelocitySpread;
    public float Gravity;

    /// <summary>Share of the speed lost in a second.</summary>
    public float Drag;
    public float Size = 0.1f, EndSize = 0.1f;

    /// <summary>Seconds of its own movement that a piece is long: rain falls in streaks.</summary>
    public float Streak;

    /// <summary>True lets pieces move along with the object.</summary>
    public bool MovesWithObject;
    public int Most = 2000;

    /// <summary>Pieces that get in here, in the object's space, vanish: it doesn't rain in a cab. Empty for none.</summary>
    public Bounds Shelter;
    public int Layer => Object.Layer;

    readonly ParticlePool pool = new();
    Random random = new(1);
    float time, owed;

    public bool IsPlaying { get; private set; }
    public int Count => pool.Count;

    internal ReadOnlySpan<ParticleSprite> Sprites => pool.Sprites;

    public void Play()
    {
        if (IsPlaying)
            return;
        IsPlaying = true;
        time = 0;
        owed = Burst;
    }

    /// <summary>No new pieces; those in the air live on.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear() => pool.Clear();

    protected internal override void TurnedOn() => VisibleWorld.Of(Host).Particles.Add(this);

    protected internal override void TurnedOff()
    {
        VisibleWorld.Of(Host).Particles.Remove(this);
        pool.Clear();
    }

    protected internal override void LateFrame()
    {
        var seconds = Host.Time.Delta;
        pool.Move(this, seconds);
        if (!IsPlaying)
            return;
        time += seconds;
        owed += Rate * seconds;
        for (; owed >= 1 && pool.Count < Most; owed--)
            pool.Add(this, Born());
        owed = Math.Min(owed, 1);
        if (Duration > 0 && time >= Duration)
            IsPlaying = false;
    }

    Particle Born()
    {
        var place = Box * Spread();
        var velocity = Velocity + VelocitySpread * Spread() * 2;
        if (!MovesWithObject)
        {
            place = Transform.ToWorld(place);
            velocity = Vector3.Transform(velocity, Transform.Rotation);
        }
        var color = Colors.Length > 0 ? Colors[random.Next(Colors.Length)] * StartColor : StartColor;
        return new Particle(place, velocity, 0, color);
    }

    Vector3 Spread() => new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
}
