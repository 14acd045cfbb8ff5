using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.ScreenTool;

/// <summary>A new player's first quarter of an hour, which leads past every screen.</summary>
sealed class Tour(Visitor player, Action<string> picture)
{
    public void Play()
    {
        Title();
        TakeJob();
        Drive();
        Collect();
        CareForTruck();
        Move();
        GiveUp();
    }

    void Title()
    {
        player.Until(() => !Visitor.Cache.missionValidationRunning);
        player.Wait(0.1f);
        picture("title");
        Press("Settings", "settings");
        player.Press("Back");
        player.Press("Play");
        player.Wait(4);
        picture("home");
    }

    void TakeJob()
    {
        player.Press("Jobs");
        Press("Depot Shuttle", "jobs");
        Press("Drive", "notice");
        Press("Confirm", "loading");
        player.Until(eUIType.DriveHud);
    }

    void Drive()
    {
        player.Until(() => Visitor.Cache.overlayAlertMessage != "");
        player.Wait(3);
        picture("cockpit");
        while (!Deliver())
        {
            foreach (var button in (string[])["Continue", "DRIVE", "Confirm"])
                player.Press(button);
            player.Until(eUIType.DriveHud);
        }
    }

    /// <summary>False when traffic has held up the automatic player beyond the deadline.</summary>
    bool Deliver()
    {
        player.HandOverTheWheel();
        player.Until(() => Visitor.Shows(eUIType.FadeToBlackAlert) || Visitor.Shows(eUIType.MissionEnd));
        if (Visitor.Shows(eUIType.MissionEnd))
            return false;
        player.Wait(1);
        picture("attaching");
        player.Wait(12);
        for (var i = 0; i < 3; i++)
            player.Hit(Key.V);
        player.Wait(0.2f);
        picture("drive");
        Press("Pause", "pause");
        player.Press("Resume");
        player.Until(eUIType.MissionEnd);
        return Game.Instance.Player.Missions.Mission_GetActive() is { isCompleted: true };
    }

    void Collect()
    {
        player.Wait(1);
        picture("result");
        player.Press("Continue");
        player.Until(() => player.Find("Continue") is not null);
        picture("level");
        player.Press("Continue");
    }

    void CareForTruck()
    {
        Press("Truck", "truck");
        player.Press("Wash");
        player.Do(InputEvent.KeyDown(Key.Space));
        player.Do(InputEvent.KeyDown(Key.Right));
        // Three times round: half the dirt is off.
        player.Wait(15.2f);
        picture("wash");
        player.Until(() => Game.Instance.Player.TutorialOperations.Tutorial_IsStepComplete(eTutorialStep.PowerWashing_Garage_4));
        player.Do(InputEvent.KeyUp(Key.Right), InputEvent.KeyUp(Key.Space));
        player.Press("Done");
        player.Wait(8);
        player.Press("Paint");
        Press("Glossy Red", "paint");
    }

    void Move()
    {
        player.Press("Home");
        player.Press("Change location");
        Press("Montevideo", "cities");
        Press("Move", "tutorial-end");
    }

    /// <summary>In the second city, after leaving the road.</summary>
    void GiveUp()
    {
        foreach (var button in (string[])["Continue", "Jobs", "Job", "Drive", "Confirm"])
            player.Press(button);
        player.Until(() => Visitor.Cache.overlayAlertMessage != "");
        player.Hit(Key.C);
        player.Do(InputEvent.KeyDown(Key.W));
        player.Wait(4);
        player.Do(InputEvent.KeyDown(Key.D));
        player.Until(() => Game.Instance.Player.Missions.Mission_GetActive()!.stats.collisionCount > 0);
        player.Do(InputEvent.KeyUp(Key.W), InputEvent.KeyUp(Key.D));
        player.Wait(0.4f);
        picture("collision");
        player.Press("Pause");
        Press("Back to garage", "leave");
        player.Press("Yes, leave");
        player.Until(eUIType.MissionEnd);
        player.Wait(1);
        picture("failed");
    }

    void Press(string button, string thenPicture)
    {
        player.Press(button);
        picture(thenPicture);
    }
}
