namespace Streethaul.Sim.Samples;

/// <summary>The input of a character. It comes from the player or, for other characters, from the systems that control them.</summary>
public struct InputComponent
{
    /// <summary>Zero while the character doesn't shoot.</summary>
    public Vector3 ShootDirection;
    public Vector3 ShootInput;

    /// <summary>The direction in which the character walks. Its components are those along the world's x and z axes.</summary>
    public Vector2 MovingInput;
}
