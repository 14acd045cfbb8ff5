/*
 * Simulates an emitter's particles and keeps, at the same index of a second array, the sprite that
 * shows each one; only the first Count entries of both are valid. Particles.LateFrame calls Move
 * before it adds new particles, so these are drawn once where they started. Their order isn't
 * kept.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Position and velocity are in the emitter's space if it has MovesWithObject, otherwise in the
/// world's.
/// </summary>
record struct Particle(Vector3 Position, Vector3 Velocity, float Age, Color Color);

/// <summary>The particles of one emitter, and the sprites that show them.</summary>
sealed class ParticlePool
{
    Particle[] particles = [];
    ParticleSprite[] sprites = [];

    public int Count { get; private set; }
    public ReadOnlySpan<ParticleSprite> Sprites => sprites.AsSpan(0, Count);

    public void Clear() => Count = 0;

    public void Add(Particles owner, Particle particle)
    {
        if (Count == particles.Length)
        {
            var size = Math.Max(64, Count * 2);
            Array.Resize(ref particles, size);
            Array.Resize(ref sprites, size);
        }
        particles[Count] = particle;
        sprites[Count++] = Look(owner, particle);
    }

    public void Move(Particles owner, float seconds)
    {
        // The limit at 0 keeps a long frame from reversing the velocity: drag 4 over 0.5 s would
        // give -1.
        var kept = MathF.Max(0, 1 - owner.Drag * seconds);
        var hasShelter = owner.Shelter != default;
        Matrix4x4 toOwner = default;
        if (hasShelter)
            Matrix4x4.Invert(owner.Transform.World, out toOwner);
        for (var i = Count - 1; i >= 0; i--)
        {
            ref var p = ref particles[i];
            p.Age += seconds;
            if (p.Age >= owner.Lifetime
                || hasShelter && owner.Shelter.Contains(owner.MovesWithObject ? p.Position : Vector3.Transform(p.Position, toOwner)))
            {
                // The last particle fills the gap. As the loop runs backwards, it has already been
                // moved in this call.
                p = particles[--Count];
                sprites[i] = sprites[Count];
                continue;
            }
            p.Velocity = p.Velocity * kept - new Vector3(0, owner.Gravity * seconds, 0);
            p.Position += p.Velocity * seconds;
            sprites[i] = Look(owner, p);
        }
    }

    static ParticleSprite Look(Particles owner, in Particle p)
    {
        var age = owner.Lifetime > 0 ? p.Age / owner.Lifetime : 1;
        var size = owner.Size + (owner.EndSize - owner.Size) * age;
        // Fades in over the first tenth of the lifetime and out over the last quarter: age 0.05
        // gives 0.5, age 0.9 gives 0.4.
        var fade = Math.Clamp(Math.Min(age * 10, (1 - age) * 4), 0, 1);
        var position = p.Position;
        var velocity = p.Velocity;
        if (owner.MovesWithObject)
        {
            position = owner.Transform.ToWorld(position);
            velocity = Vector3.Transform(velocity, owner.Transform.Rotation);
        }
        return new ParticleSprite(position, size, velocity * owner.Streak, p.Color.WithAlpha(p.Color.A * fade * owner.Opacity).ToBytes());
    }
}
