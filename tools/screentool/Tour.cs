/*
 * Leads a scripted player through a fixed sequence of screens and calls back with a name whenever
 * one is worth a picture. Each step starts on the screen where the step before it left the game,
 * so the steps can't be reordered or skipped on their own. Conditions are polled frame by frame,
 * while fixed waits count game seconds. The callback runs between two frames, so the game stands
 * still meanwhile.
 */
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.ScreenTool;

/// <summary>Plays the first quarter of an hour of a new game, and takes pictures of its screens.</summary>
sealed class Tour(ScriptedPlayer player, Action<string> picture)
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
        player.Until(() => !ScriptedPlayer.Cache.missionValidationRunning);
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
        player.Until(() => ScriptedPlayer.Cache.overlayAlertMessage != "");
        player.Wait(3);
        picture("cockpit");
        // A missed attempt ends on the MissionEnd screen, and these buttons lead from there back
        // to DriveHud. The number of attempts has no limit.
        while (!Deliver())
        {
            foreach (var button in (string[])["Continue", "DRIVE", "Confirm"])
                player.Press(button);
            player.Until(eUIType.DriveHud);
        }
    }

    /// <summary>Returns false if the automatic player has missed the deadline because of traffic.</summary>
    bool Deliver()
    {
        player.StartAutopilot();
        // Whichever screen comes first decides: MissionEnd before the fade means that this attempt
        // is over, and no picture has been taken in it yet.
        player.Until(() => ScriptedPlayer.Shows(eUIType.FadeToBlackAlert) || ScriptedPlayer.Shows(eUIType.MissionEnd));
        if (ScriptedPlayer.Shows(eUIType.MissionEnd))
            return false;
        player.Wait(1);
        picture("attaching");
        player.Wait(12);
        for (var i = 0; i < 3; i++)
            player.PressKey(Key.V);
        player.Wait(0.2f);
        picture("drive");
        Press("Pause", "pause");
        player.Press("Resume");
        player.Until(eUIType.MissionEnd);
        // MissionEnd also appears after a failure, so only the mission itself tells the result.
        // After false, the next attempt takes the same pictures again under the same names.
        return Game.Instance.Player.Missions.Mission_GetActive() is { isCompleted: true };
    }

    void Collect()
    {
        player.Wait(1);
        picture("result");
        player.Press("Continue");
        // Waits for the second button without pressing it, because the press would leave the
        // screen before its picture is taken.
        player.Until(() => player.Find("Continue") is not null);
        picture("level");
        player.Press("Continue");
    }

    void CareForTruck()
    {
        Press("Truck", "truck");
        player.Press("Wash");
        // Both keys stay down across the waits and the picture below, until their KeyUp events are
        // sent.
        player.Send(InputEvent.KeyDown(Key.Space));
        player.Send(InputEvent.KeyDown(Key.Right));
        // In this time the truck is sprayed from all sides three times, which removes half of the dirt.
        player.Wait(15.2f);
        picture("wash");
        player.Until(() => Game.Instance.Player.TutorialOperations.Tutorial_IsStepComplete(eTutorialStep.PowerWashing_Garage_4));
        player.Send(InputEvent.KeyUp(Key.Right), InputEvent.KeyUp(Key.Space));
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

    /// <summary>Starts a job in the second city, drives off the road, and gives up.</summary>
    void GiveUp()
    {
        foreach (var button in (string[])["Continue", "Jobs", "Job", "Drive", "Confirm"])
            player.Press(button);
        player.Until(() => ScriptedPlayer.Cache.overlayAlertMessage != "");
        player.PressKey(Key.C);
        player.Send(InputEvent.KeyDown(Key.W));
        player.Wait(4);
        player.Send(InputEvent.KeyDown(Key.D));
        // W is still held while D is down, so the truck keeps both inputs until the first
        // collision is counted.
        player.Until(() => Game.Instance.Player.Missions.Mission_GetActive()!.stats.collisionCount > 0);
        player.Send(InputEvent.KeyUp(Key.W), InputEvent.KeyUp(Key.D));
        player.Wait(0.4f);
        picture("collision");
        player.Press("Pause");
        Press("Back to garage", "leave");
        player.Press("Yes, leave");
        player.Until(eUIType.MissionEnd);
        player.Wait(1);
        picture("failed");
    }

    /// <summary>
    /// Takes the picture after the press, so it shows what the button leads to. The player's Press
    /// already lets 0.7 game seconds, about 21 frames, pass after the tap.
    /// </summary>
    void Press(string button, string thenPicture)
    {
        player.Press(button);
        picture(thenPicture);
    }
}
