using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Tells the player about each hit, and how much health is left.</summary>
sealed class HitNews : SceneComponent
{
    const float Shown = 4; // seconds

    SceneObject? watched;
    int health;
    double until;

    public PlayerActorTracker Player { get; set; } = null!;
    public Label News { get; set; } = null!;

    protected override void EachFrame()
    {
        Watch();
        if (Host.Time.Now >= until)
            News.Text = "";
    }

    /// <summary>When the player gets into a car or out of it, the health is that of another object, so a lower value isn't a hit.</summary>
    void Watch()
    {
        var actor = Player.Actor;
        int left = actor?.Get<IHealth>()?.CurrentHealth ?? 0;
        if (actor == watched && left < health)
            Tell(left);
        watched = actor;
        health = left;
    }

    void Tell(int left)
    {
        var who = watched!.Get<NpcBehaviourBase>() is null ? "Your car is" : "You are";
        News.Text = left == 0 ? "" : $"{who} hit, and can take   <b>{left}</b>   more";
        until = Host.Time.Now + Shown;
    }
}
