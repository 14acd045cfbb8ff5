using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Tells the player that the police have started the chase, and how long it has lasted.</summary>
sealed class ChaseClock : SceneComponent
{
    double startedAt;

    public ChaserController Chase { get; set; } = null!;
    public ReturnAfterDeath End { get; set; } = null!;
    public Label News { get; set; } = null!;

    protected override void EachFrame()
    {
        if (startedAt == 0 && Chase.IsChasing)
            startedAt = Host.Time.Now;
        if (startedAt == 0)
            return;
        var duration = TimeSpan.FromSeconds(Host.Time.Now - startedAt);
        News.Text = $"{(End.HasDied ? "They got you after" : "The police are after you")}   <b>{duration:m\\:ss}</b>";
        Enabled = !End.HasDied;
    }
}
