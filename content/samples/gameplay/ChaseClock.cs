using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Shows how long the police have been chasing the player, and the result when he has died.</summary>
sealed class ChaseClock : SceneComponent
{
    double startedAt;

    public ChaserController Chase { get; set; } = null!;
    public ReturnAfterDeath End { get; set; } = null!;
    public Label News { get; set; } = null!;

    public PlayerSession Session { get; set; } = null!;

    protected override void EachFrame()
    {
        if (startedAt == 0 && Chase.IsChasing)
            startedAt = Host.Time.Now;
        if (startedAt == 0)
            return;
        var duration = TimeSpan.FromSeconds(Host.Time.Now - startedAt).ToString("m\\:ss");
        if (End.HasDied)
            ShowResult(duration);
        else
            News.Text = $"The police are after you   <b>{duration}</b>";
    }

    /// <summary>
    /// The result stays until the player has read it. It has a canvas of its own, so that he can go on even if he has hidden all others.
    /// </summary>
    void ShowResult(string duration)
    {
        Enabled = false;
        News.Text = "";
        End.WaitsForPlayer = true;
        // The camera still shows the place in the middle of the picture.
        var panel = GameplayButtons.AddCanvas(Object.Scene).Panel("Result", Anchor.Top, 0, 24, 440, 270);
        panel.Text("They got you after", 24, Anchor.Top, 0, 24, 400, 34, Look.Quiet, align: Anchor.Middle);
        panel.Text(duration, 90, Anchor.Top, 0, 58, 400, 108, Look.Accent, bold: true, align: Anchor.Middle);
        var again = panel.Button("Again", "Once more", Icons.Play, Anchor.BottomRight, 24, 24, 190, 56, 20, isMain: true);
        again.HasFirstFocus = true;
        again.Clicked += StartAgain;
        panel.Button("Samples", "Samples", Icons.Back, Anchor.BottomLeft, 24, 24, 190, 56, 20).Clicked += End.Menu.DoReset;
    }

    /// <summary>The session outlasts the scene, so the player would begin with the health that he had left.</summary>
    void StartAgain()
    {
        Session.ResetSessionState();
        End.Menu.StartAgain();
    }
}
