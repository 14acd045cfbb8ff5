using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Tells the player that the character has died, and returns to the menu a few seconds later.</summary>
sealed class ReturnAfterDeath : SceneComponent
{
    /// <summary>
    /// Seconds after the death until the camera stops following the body. After three seconds the body returns to its pool, where the
    /// camera mustn't follow it.
    /// </summary>
    const float FollowTime = 2.9f;

    /// <summary>Seconds after the death until the menu is loaded.</summary>
    const float MenuDelay = 3;

    bool hasLived;
    double diedAt;

    public PlayerActorTracker Player { get; set; } = null!;
    public ResetManager Menu { get; set; } = null!;
    public Label News { get; set; } = null!;

    public bool HasDied => diedAt != 0;

    /// <summary>If true, the menu isn't loaded by itself: the player first reads a result, and then presses a button.</summary>
    public bool WaitsForPlayer { get; set; }

    protected override void EachFrame()
    {
        if (diedAt == 0)
            CheckHealth();
        else if (Host.Time.Now >= diedAt + MenuDelay)
        {
            Enabled = false;
            Player.Actor = null;
            if (!WaitsForPlayer)
                Menu.DoReset();
        }
        else if (Host.Time.Now >= diedAt + FollowTime)
            Player.Actor = null;
    }

    /// <summary>
    /// Notices when the character dies. A character without an entity has no health yet, so only one that has been alive can die.
    /// </summary>
    void CheckHealth()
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
