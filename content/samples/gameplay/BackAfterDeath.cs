using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Leads back to the menu a while after the player has died.</summary>
sealed class BackAfterDeath : SceneComponent
{
    /// <summary>His body lies for three seconds before its pool takes it back, and the camera mustn't follow it there.</summary>
    const float Lies = 2.9f, Wait = 3; // seconds

    bool hasLived;
    double diedAt;

    public PlayerActorTracker Player { get; set; } = null!;
    public ResetManager Menu { get; set; } = null!;

    protected override void EachFrame()
    {
        if (diedAt == 0) Watch();
        else if (Host.Time.Now >= diedAt + Wait)
        {
            Enabled = false;
            Menu.DoReset();
        }
        else if (Host.Time.Now >= diedAt + Lies) Player.Actor = null;
    }

    /// <summary>Before his entity has come, a character has no health yet.</summary>
    void Watch()
    {
        if (Player.Actor?.Get<NpcBehaviourBase>() is not { } player) return;
        if (player.IsAlive) hasLived = true;
        else if (hasLived) diedAt = Host.Time.Now;
    }
}
