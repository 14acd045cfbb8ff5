using System.Globalization;

namespace Streethaul.Shell;

/// <summary>Buttons for developers that print or change the player's data.</summary>
public sealed class Game_GameTestUI : SceneComponent
{
    /// <summary>Whether jobs that are validated already are validated again.</summary>
    public bool revalidateAll;

    /// <summary>Adds a button with a text and an action.</summary>
    public Action<string, Action> addButton = null!;

    static Player Player => Game.Instance.Player;

    protected override void Wake()
    {
        addButton(
            "Log player Resources and levels",
            static () =>
                Print(
                    $"Level {Player.Levels.Player_GetLevel()}, {Player.Levels.Player_GetXP()} XP, {Player.Resources.Resource_Get(eResource.Coins)} cash"));
        addButton(
            "Activate random mission",
            static () => Player.Missions.Mission_ActivateMission(ZVUtils.RandomIndex(Player.missionData.availableMissions)));
        addButton("Clear all available missions", static () => Player.Missions.Mission_ClearAllAvailable());
        addButton("Generate Available Mission", static () => Player.Missions.Mission_AddRandom());
        addButton("Validate all missions", AssessMissionRoads);
        addButton("Log all available missions", static () => PrintAll(Player.missionData.availableMissions));
        addButton("Log all accessible missions", static () => PrintAll(Player.Missions.Mission_GetAllAccessible()));
        addButton("Save Player", static () => Game.Instance.saveLoadOperations.SavePlayer(Player, ToCloud: false, Force: true));
        addButton("Log owned trucks", static () => PrintAll(Player.Trucks.GetOwnedTrucks()));
        addButton(
            "To Vaduv scene",
            static () =>
            {
                TileData.Instance.ClearTileData();
                TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Vaduv.ToString(), showLoadingHint: false);
            });
    }

    public void LoadPlayer() => Game.Instance.Player = Game.Instance.saveLoadOperations.Game_LoadLocalPlayer();
    public void AssessMissionRoads() => Player.ServerOperations.Server_ValidateMissions(revalidateAll);

    static void Print(string text) => Console.WriteLine(text);

    static void PrintAll<T>(IEnumerable<T> things)
    {
        foreach (var thing in things)
            Print(string.Create(CultureInfo.InvariantCulture, $"{thing}"));
    }
}
