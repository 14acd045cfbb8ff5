namespace Streethaul.Sim.Samples;

/// <summary>What a character wants to do. Written for the player by his input, and for everybody else by whoever leads them.</summary>
public struct InputComponent
{
    /// <summary>Zero for somebody who doesn't shoot.</summary>
    public Vector3 ShootDirection;
    public Vector3 ShootInput;

    /// <summary>On the ground: x and z.</summary>
    public Vector2 MovingInput;
}
