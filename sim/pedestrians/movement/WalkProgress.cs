using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How a pedestrian who walks gets on, and what is done to help him. Times are world times, in seconds.</summary>
public struct WalkProgress
{
    /// <summary>False for a pedestrian who stands, or whom a leader moves.</summary>
    public bool Walks;
    public Vector3 Place, Target;

    /// <summary>
    /// The place towards which he has to get on: the end of his escape from a car, the next corner of his path on the navigation mesh, or
    /// else his target. The corners of a short way round a car don't count, although he walks to them first.
    /// </summary>
    public Vector3 Towards;

    /// <summary>
    /// The metres that he has lately gained, and their direction. Each step takes some of them away again, so there are few left if he
    /// treads on the spot, or walks to and fro or in a circle.
    /// </summary>
    public Vector3 Gained;

    /// <summary>When he walks on after a pause; 0 while he doesn't pause.</summary>
    public float PauseEnd;

    /// <summary>Where he has paused on his way to this target.</summary>
    public Vector3? LastPause;

    /// <summary>The time of the next search for a path between the cars; 0 if none is needed.</summary>
    public float NextSearch;

    /// <summary>Whether he waits until a car has driven by, or leaves room to walk round it.</summary>
    public bool Waits;

    public readonly bool NeedsPath => NextSearch > 0;
    public readonly bool Pauses => PauseEnd > 0;

    /// <summary>Whether he stands for a moment, although his state says that he walks.</summary>
    public readonly bool Stands => Pauses || Waits;

    /// <summary>Forgets what has held him up until now, as if he had just walked straight towards this place.</summary>
    internal void StartAnew(Vector3 towards) => Gained = (towards - Place).Flat().Normalized() * ProgressSystem.Most;

    /// <summary>
    /// Keeps what he has gained, although he now walks in another direction. Otherwise he would pause after each sharp corner.
    /// </summary>
    internal void TurnTo(Vector3 towards)
    {
        Towards = towards;
        Gained = (towards - Place).Flat().Normalized() * Gained.Length();
    }

    /// <summary>Ends the path between the cars, so that the pedestrian walks straight to his target again.</summary>
    internal void EndPath(ref NavAgentSteeringComponent steering)
    {
        if (!NeedsPath)
            return;
        NextSearch = 0;
        Waits = false;
        steering.SteeringTarget = 0;
    }
}
