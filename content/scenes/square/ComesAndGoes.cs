namespace Streethaul.Content;

/// <summary>Stands for half a minute, backs out of people's way for as long, and comes again.</summary>
public sealed class ComesAndGoes : SceneComponent
{
    const float HalfTurn = 30, Moving = 8; // seconds
    const float Length = 10; // metres

    /// <summary>Seconds after the scene's start.</summary>
    public float leavesAt;
    Vector3 place;

    protected override void Wake() => place = Transform.Position;

    protected override void EachFrame()
    {
        var now = (float)(Host.Time.Now - leavesAt) % (2 * HalfTurn);
        var share = now < 0 ? 0 : now < HalfTurn ? now / Moving : (2 * HalfTurn - now) / Moving;
        Transform.Position = place - Transform.Forward * (Length * Smooth(Math.Clamp(share, 0, 1)));
    }

    static float Smooth(float share) => share * share * (3 - 2 * share);
}
