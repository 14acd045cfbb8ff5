using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Tells the player that he has died, and leads back to the menu a while later.</summary>
sealed class BackAfterDeath : SceneComponent
{
    /// <summary>His body lies for three seconds before its pool takes it back, and the camera mustn't follow it there.</summary>
    const float Lies = 2.9f, Wait = 3; // seconds

    bool hasLived;
    double diedAt;

    public PlayerActorTracker Player { get; set; } = null!;
    public ResetManager Menu { get; set; } = null!;
    public Label News { get; set; } = null!;

    public bool HasDied => diedAt != 0;

    protected override void EachFrame()
    {
        if (diedAt == 0)
            Watch();
        else if (Host.Time.Now >= diedAt + Wait)
        {
            Enabled = false;
            Menu.DoReset();
        }
        else if (Host.Time.Now >= diedAt + Lies)
            Player.Actor = null;
    }

    /// <summary>Before his entity has come, a character has no health yet.</summary>
    void Watch()
    {
        if (Player.Actor?.Get<NpcBehaviourBase>() is not { } player)
            return;
        if (player.IsAlive)
            hasLived = true;
        else if (hasLived)
        {
            diedAt = Host.Time.Now;
            News.Text = "They got you";
        }
    }
}
