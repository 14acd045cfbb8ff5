using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>One particle as it is drawn: a square that faces the camera, or a streak along <see cref="Stretch"/>.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct ParticleSprite(Vector3 Position, float Size, Vector3 Stretch, uint Color);

/// <summary>
/// Emits small flat particles, such as rain, confetti or exhaust. Set the values, then call <see cref="Play"/>. All
/// values may also change while it runs.
/// </summary>
public class Particles : SceneComponent
{
    public Color StartColor = Color.White;

    /// <summary>If it isn't empty, each particle gets one of these colours.</summary>
    public Color[] Colors = [];

    /// <summary>Particles per second.</summary>
    public float Rate = 10;

    /// <summary>The number of particles that <see cref="Play"/> emits at once.</summary>
    public int Burst;

    /// <summary>The seconds for which a particle exists.</summary>
    public float Lifetime = 2;

    /// <summary>The seconds for which new particles are emitted; 0 for no limit.</summary>
    public float Duration;

    /// <summary>New particles start at a random point in a box of this size, in the object's space.</summary>
    public Vector3 Box;

    /// <summary>The velocity in metres per second, in the object's space.</summary>
    public Vector3 Velocity = Vector3.UnitY;

    /// <summary>The range of random differences from the velocity.</summary>
    public Vector3 VelocitySpread;
    public float Gravity;

    /// <summary>How quickly the speed falls. With 1, about a third of it is left after a second.</summary>
    public float Drag;
    public float Size = 0.1f, EndSize = 0.1f;

    /// <summary>The length of a streak, as the seconds in which the particle moves that far. Rain needs it.</summary>
    public float Streak;

    /// <summary>Whether existing particles move along with the object.</summary>
    public bool MovesWithObject;
    public int MaxCount = 2000;

    /// <summary>Multiplies the opacity of all particles, also of those that exist already.</summary>
    public float Opacity = 1;

    /// <summary>Particles in this box of the object's space are removed, for example rain inside a cab. Empty for none.</summary>
    public Bounds Shelter;
    public int Layer => Object.Layer;

    readonly ParticlePool pool = new();
    Random random = new(1);
    float time, toEmit;

    public bool IsPlaying { get; private set; }
    public int Count => pool.Count;

    internal ReadOnlySpan<ParticleSprite> Sprites => pool.Sprites;

    public void Play()
    {
        if (IsPlaying)
            return;
        IsPlaying = true;
        time = 0;
        toEmit = Burst;
    }

    /// <summary>Stops emitting. Existing particles remain until their lifetime ends.</summary>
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
        toEmit += Rate * seconds;
        for (; toEmit >= 1 && pool.Count < MaxCount; toEmit--)
            pool.Add(this, CreateParticle());
        toEmit = Math.Min(toEmit, 1);
        if (Duration > 0 && time >= Duration)
            IsPlaying = false;
    }

    Particle CreateParticle()
    {
        var position = Box * Spread();
        var velocity = Velocity + VelocitySpread * Spread() * 2;
        if (!MovesWithObject)
        {
            position = Transform.ToWorld(position);
            velocity = Vector3.Transform(velocity, Transform.Rotation);
        }
        var color = Colors.Length > 0 ? Colors[random.Next(Colors.Length)] * StartColor : StartColor;
        return new Particle(position, velocity, 0, color);
    }

    Vector3 Spread() => new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
}
