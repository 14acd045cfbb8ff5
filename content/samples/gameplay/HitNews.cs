using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Tells the player about each hit, and how much health is left.</summary>
sealed class HitNews : SceneComponent
{
    const float ShownSeconds = 4;

    SceneObject? watched;
    int health;
    double shownUntil;

    public PlayerActorTracker Player { get; set; } = null!;
    public Label News { get; set; } = null!;

    protected override void EachFrame()
    {
        CheckHealth();
        if (Host.Time.Now >= shownUntil)
            News.Text = "";
    }

    /// <summary>
    /// Reports a hit if the health has fallen. When the player gets into a car or out of it, the health is that of another object, so a
    /// lower value isn't a hit.
    /// </summary>
    void CheckHealth()
    {
        var actor = Player.Actor;
        var left = actor?.Get<IHealth>()?.CurrentHealth ?? 0;
        if (actor == watched && left < health)
            ShowHit(left);
        watched = actor;
        health = left;
    }

    void ShowHit(int left)
    {
        var who = watched!.Get<NpcBehaviourBase>() is null ? "Your car is" : "You are";
        News.Text = left == 0 ? "" : $"{who} hit, and can take   <b>{left}</b>   more";
        shownUntil = Host.Time.Now + ShownSeconds;
    }
}
