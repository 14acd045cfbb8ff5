namespace Streethaul.Shell;

/// <summary>Receives player events for statistics. If the host has no such service, they are dropped.</summary>
public interface IAnalytics
{
    void Log(string name, params (string Name, int Value)[] parameters);
}

/// <summary>Sends player events to the analytics service, under the names that its statistics use.</summary>
public sealed class GameEventLoggingOperations(Game game)
{
    static readonly IReadOnlyDictionary<ePlayerEvent, string> simpleEvents = new Dictionary<ePlayerEvent, string>
    {
        [ePlayerEvent.Tutorial_GameStarted] = "tutorial_01_game_started",
        [ePlayerEvent.Tutorial_TestingIntroSeen] = "testing_intro_seen",
        [ePlayerEvent.Tutorial_QualityMessageSeen] = "quality_message_seen",
        [ePlayerEvent.Tutorial_NewCareerStarted] = "new_career_started",
        [ePlayerEvent.Tutorial_SeeAvailableJobs] = "tutorial_02_see_available_jobs",
        [ePlayerEvent.Tutorial_SelectAvailableJob] = "tutorial_03_select_available_job",
        [ePlayerEvent.Tutorial_DriveFirstMission] = "tutorial_04_drive_first_mission",
        [ePlayerEvent.Tutorial_FirstMissionStarted] = "tutorial_05_first_mission_started",
        [ePlayerEvent.Tutorial_FirstMissionThrottleDown] = "tutorial_06_first_mission_throttle_down_started",
        [ePlayerEvent.Tutorial_FirstMissionComplete] = "tutorial_07_first_mission_complete",
        [ePlayerEvent.Tutorial_FirstCompanyLevelUp] = "tutorial_08_first_level_up",
        [ePlayerEvent.Tutorial_PowerWashing_Garage_1] = "tutorial_09_power_washing_garage_1",
        [ePlayerEvent.Tutorial_PowerWashing_Garage_2] = "tutorial_09_power_washing_garage_2",
        [ePlayerEvent.Tutorial_PowerWashing_Garage_3] = "tutorial_09_power_washing_garage_3",
        [ePlayerEvent.Tutorial_PowerWashing_Garage_4] = "tutorial_09_power_washing_garage_4",
        [ePlayerEvent.Tutorial_PowerWashing_Garage_5] = "tutorial_09_power_washing_garage_5",
        [ePlayerEvent.Tutorial_PaintChange_1] = "tutorial_10_paint_change_1",
        [ePlayerEvent.Tutorial_PaintChange_2] = "tutorial_10_paint_change_2",
        [ePlayerEvent.Tutorial_LocationChange_1] = "tutorial_11_location_change_1",
        [ePlayerEvent.Tutorial_LocationChange_2] = "tutorial_11_location_change_2",
        [ePlayerEvent.Tutorial_LocationChange_3] = "tutorial_11_location_change_3",
        [ePlayerEvent.Tutorial_LocationChange_4] = "tutorial_11_location_change_4",
        [ePlayerEvent.TutorialFinished] = "tutorial_99_finished",
    };

    public void LogEvent(ePlayerEvent playerEvent)
    {
        if (!simpleEvents.TryGetValue(playerEvent, out var name))
            throw Unexpected(playerEvent);
        Send(name);
    }

    public void LogEvent(ePlayerEvent playerEvent, int value)
    {
        if (playerEvent != ePlayerEvent.CompanyLevelUp)
            throw Unexpected(playerEvent);
        Send("level_up", ("level", value));
    }

    public void LogEvent(ePlayerEvent playerEvent, int first, int second)
    {
        var (name, firstName, secondName) = playerEvent switch
        {
            ePlayerEvent.MissionStart => ("mission_start", "times_started", "mission_location"),
            ePlayerEvent.MissionComplete => ("mission_complete", "times_completed", "collision_count"),
            ePlayerEvent.MissionFail => ("mission_fail", "mission_seconds_elapsed", "times_failed"),
            _ => throw Unexpected(playerEvent),
        };
        Send(name, (firstName, first), (secondName, second));
    }

    void Send(string name, params (string, int)[] parameters)
    {
        if (game.thirdPartyOperations.AnalyticsInitialized)
            game.Host.Service<IAnalytics>()?.Log(name, parameters);
    }

    static ArgumentOutOfRangeException Unexpected(ePlayerEvent playerEvent) => new(nameof(playerEvent), playerEvent, null);
}
