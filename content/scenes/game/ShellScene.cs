namespace Streethaul.Content;

/// <summary>
/// What stays loaded for the whole game: the hub, all screens, sounds and the map. The garage or the drive is loaded beside it.
/// </summary>
public static class ShellScene
{
    /// <summary>Starts the game with the title, which is shown over the garage.</summary>
    public static void Fill(Scene scene) => Fill(scene, _ => { });

    /// <summary>Starts the game further on than the title, to try something out.</summary>
    public static void Fill(Scene scene, Action<GameOpening> setUp)
    {
        GameTables.AddTo(scene.Host);
        scene.Create("Game").Add<Game>();
        scene.Create(InterfaceRoot.Screens);
        scene.Create(InterfaceRoot.LoadingCover);
        scene.Create("Scenes").Add<TruckSceneManager>(m => m.fadeCanvas = AddFade(scene));
        scene.Create("Sounds").Add<AudioManager>(SoundTracks.AddTo);
        AddMap(scene);
        scene.Create("Opening").Add(setUp);
        if (PilotSettings.Of(scene.Host).IsOn)
            AddPilot(scene.Create("Company pilot"));
    }

    static void AddPilot(SceneObject o)
    {
        o.Add<CompanyPilot>();
        o.Add<JobLog>();
        o.Add<ScreenWatch>();
    }

    static CanvasGroup AddFade(Scene scene)
    {
        var fade = scene.Create("Fade");
        fade.Add<RectTransform>(r => r.RootLayer = 5).Fill();
        fade.Add<Image>(i => i.Color = Color.Black);
        return fade.Add<CanvasGroup>(g =>
        {
            g.Alpha = 0;
            g.BlocksPointer = false;
            g.Interactable = false;
        });
    }

    static void AddMap(Scene scene)
    {
        var map = scene.Create("Map");
        map.Add<MainThreadDispatcher>();
        map.Add<TileData>();
        map.Add<TileDataRequester>(r => r.tileConfiguration = CityRecords.Tiles);
        map.Add<ProcessQueueTileDataRequester>(r => r.tileConfiguration = CityRecords.Tiles);
    }
}
