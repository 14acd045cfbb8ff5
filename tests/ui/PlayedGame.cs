/*
 * Starts the real game shell and garage on a test host and brings them to a quiet state from which
 * screen tests can begin. The constructor registers fonts, tables and web answers first, then
 * loads the shell and the garage, and steps until the check of the jobs is over. Screens and
 * Player go through Game.Instance, so they belong to the game that is running at the moment.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Streethaul.Util;

namespace Streethaul.Tests;

/// <summary>A running game with all its screens, in an empty garage with three jobs.</summary>
sealed class PlayedGame : IDisposable
{
    /// <summary>A map tile with an empty layer of the name "water": a place without streets, and so without jobs.</summary>
    static readonly byte[] lonelyTile = [0x1A, 9, 0x0A, 5, .. "water"u8, 0x78, 2];

    public readonly Host Host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public PlayedGame()
    {
        Fonts.Load(Host);
        var tables = Hubs.SmallTables();
        tables.uiData = ScreenRecords.Data;
        tables.TextureData = ScreenRecords.Pictures;
        Host.SetService(tables);
        // Requests to the built-in servers get the lonely tile with status 200, so no network is
        // needed.
        Host.Web.AnswerLocally(ServerSettings.BuiltIn, static _ => new(200, [], lonelyTile));
        Host.DefineScene("Vaduv", static _ => { });
        Host.Load("Shell", static s =>
        {
            s.Create(InterfaceRoot.Screens);
            s.Create(InterfaceRoot.LoadingCover);
            s.Create("Game").Add<Game>();
        });
        Host.SetActiveScene(Host.Load("Garage", static s => s.Create("States").Add<GarageStateManager>(), additive: true));
        // The handler is attached before the first step, so that the change to Idle isn't missed.
        GarageStateManager.instance!.onGarageStateChanged += (_, to) =>
        {
            if (to == GarageState.Idle)
                Screens.UI_ShowElement(eUIType.GarageHud, false);
        };
        // At least one step must run before the flag means anything.
        do
            Host.Step(0.02f);
        while (Player.playerCacheData.missionValidationRunning);
        // The jobs are put in after the check has ended, since the lonely tile yields none.
        Player.missionData.availableMissions = [Job(1), Job(1), Job(1)];
        Wait(1.5f);
    }

    public static GameUIOperations Screens => Game.Instance.uiOperations;
    public static Player Player => Game.Instance.Player;

    /// <summary>
    /// All flags are set, so the job counts as checked without any map.
    /// </summary>
    static Mission Job(int id) => new(id)
    {
        pointOfInterest_spawnTileValidated = true,
        pointOfInterest_pickupTileValidated = true,
        pointOfInterest_destinationTileValidated = true,
        spawnToPickupRouteValidated = true,
        pickupToDestinationRouteValidated = true,
    };

    public void Wait(float seconds) => Host.StepFor(seconds, 0.05f);

    public void Show(eUIType type)
    {
        Screens.UI_ShowElement(type, false);
        Wait(1);
    }

    /// <summary>
    /// A screen that is missing or still moving counts as not open.
    /// </summary>
    public static bool IsOpen(eUIType type) => Screens.GetElement(type) is { IsVisible: true, IsTransitioning: false };

    public Selectable Widget(string name) => Host.FindAll<Selectable>().First(w => w.Object.Name == name);

    public void Dispose() => Host.Dispose();
}
