using System.Collections;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Shell;
using Streethaul.Tests.Tiles;
using Streethaul.Tiles;
using Streethaul.Ui;
using Streethaul.Util;
using Streethaul.VectorTiles;
using Xunit;

namespace Streethaul.Tests.Shell;

/// <summary>Components for scenes that run without the game's hub, and for experiments.</summary>
public class SceneServicesTest
{
    abstract class Noted : SceneComponent, IService
    {
        public List<string> Notes = null!;

        public IEnumerator Initialize()
        {
            Notes.Add($"{GetType().Name} begins");
            yield return null;
            yield return null;
            Notes.Add($"{GetType().Name} is ready");
        }
    }

    sealed class Sound : Noted, IAudioManager;

    sealed class Quality : Noted, IQualityManager;

    sealed class Transition : Noted, ITransitionManager
    {
        public void LoadSceneNoVFXTransition(string sceneName) => Notes.Add($"loads {sceneName}");
        public void LoadScene(string sceneName) { }
    }

    [Fact]
    public void Services_start_one_after_another_before_the_main_scene()
    {
        using var host = new Host();
        var notes = new List<string>();
        host.Load("Start", s =>
        {
            var manager = s.Create("Manager").Add<GameManager>().Object;
            s.Create("Sound", manager).Add<Sound>(n => n.Notes = notes);
            s.Create("Transition", manager).Add<Transition>(n => n.Notes = notes);
            s.Create("Quality", manager).Add<Quality>(n => n.Notes = notes);
        });
        for (var i = 0; i < 20; i++)
            host.Step(0.02f);
        Assert.Equal(
            [
                "Quality begins", "Quality is ready", "Transition begins",
                "Transition is ready", "Sound begins", "Sound is ready", "loads MainScene",
            ], notes);
        Assert.IsType<Quality>(GameManager.Instance.GetService<IQualityManager>());
        Assert.Null(GameManager.Instance.GetService<ISettingsManager>());
    }

    [Fact]
    public void Two_values_of_this_machine_are_kept_after_a_restart()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        foreach (var (lines, wear) in new[] { (2, 1f), (0, 0.25f) })
        {
            using var host = new Host();
            host.SetService(new PersistentFolder(folder));
            host.Load("Start", s => s.Create("Data").Add<DataManager>());
            host.Step(0.02f);
            Assert.Equal(lines, host.LogLines.Of(LogLevel.Info).Count(line => line.StartsWith("[DataManager] Initializing ")));
            DataManager.Instance.LoadData(PersistentDataKeys.TruckWear, out var found);
            DataManager.Instance.LoadData(PersistentDataKeys.TutorialStepComplete, out var step);
            Assert.Equal((wear, 1), (found, step));
            DataManager.Instance.SetData(PersistentDataKeys.TruckWear, 0.25f);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData(true, 11445, 5470)]
    [InlineData(false, 11446, 5471)]
    public void A_place_can_be_shown_without_a_job(bool byHand, int column, int row)
    {
        using var host = Hubs.Start(prepare: h => h.Web.AnswerLocally(ServerSettings.BuiltIn, q =>
            q.Address.AbsolutePath.Contains("/tiles/14/") ? new(200, [], CityTile.At(column, row).Packed) : new(404, [], [])));
        var events = new List<string>();
        var (latitude, longitude) = WebMercator.TileCenter(11446, 5471);
        (Game.Instance.Player.missionData.startingLatitude, Game.Instance.Player.missionData.startingLongitude) = (latitude, longitude);
        SimpleTileDataRequester.Instance.useLonLat = false;
        SimpleTileDataRequester.Instance.manualCanonicalTileId_X = 11445;
        SimpleTileDataRequester.Instance.manualCanonicalTileId_Y = 5470;
        SceneObject town = null!;
        host.Load("Place", s =>
        {
            var place = s.Create("Place").Add<PlaceSimulation>(p => p.debug_runSimulation = byHand);
            place.onSimulationStart += () => events.Add("start");
            place.onFreeRoamStart += () => events.Add("free roam");
            town = s.Create("Town", place.Object);
            town.SetActive(false);
        }, additive: true);
        host.StepUntil(() => events.Contains("start"));
        Assert.Equal(byHand ? ["start"] : ["free roam", "start"], events);
        Assert.True(town.IsActive);
        Assert.NotEmpty(TileData.Instance.GetTileData($"{column}/{row}")!.GetFeatures<Line>(Line.RawSlot)!);
    }

    [Fact]
    public void The_next_trailer_is_shown_after_a_gap_that_can_be_restarted()
    {
        using var host = new Host();
        SceneObject[] trailers = [];
        TrailerSwap swap = null!;
        host.Load("Garage", s =>
        {
            trailers = [s.Create("box"), s.Create("tank")];
            swap = s.Create("Swap").Add<TrailerSwap>(t =>
                t.groups = Array.ConvertAll(trailers, o => new TrailerSwap.TrailerGroup { objects = [o, null] }));
        });
        string Shown() => string.Join(",", trailers.Where(t => t.IsActive).Select(t => t.Name));
        void Wait(float seconds) => host.StepFor(seconds, 0.05f);
        Wait(0.1f);
        Assert.Equal("box", Shown());
        swap.CycleGroup();
        Wait(0.4f);
        swap.CycleGroup();
        Wait(0.3f);
        Assert.Equal("", Shown());
        Wait(0.4f);
        Assert.Equal("tank", Shown());
        swap.CycleGroup();
        Wait(0.7f);
        Assert.Equal("box", Shown());
    }

    [Fact]
    public void The_wash_reports_how_clean_the_truck_is()
    {
        using var host = new Host();
        Label label = null!;
        var washed = 0;
        host.Load("Wash", s =>
        {
            label = s.Create("Label").Add<RectTransform>().Object.Add<Label>();
            var text = label.Object.Add<SetPowerWashCleanRatioText>(t =>
            {
                t.text = label;
                t.suffix = "%";
            });
            s.Create("Ratio").Add<OnPowerWashCleanRatioUpdate>().onCleanRatioUpdate += text.SetCleanRatioText;
            s.Create("Done").Add<OnPowerWashComplete>().onComplete += () => washed++;
        });
        host.Step(0.02f);
        PowerWashEvents.Current.CleanRatio!(0.456f);
        PowerWashEvents.Current.Complete!();
        Assert.Equal(("46%", 1), (label.Text, washed));
    }

    [Fact]
    public void A_hint_disappears_with_the_step_that_it_explains()
    {
        using var host = Hubs.Start();
        var tutorial = Game.Instance.Player.TutorialOperations;
        var hint = host.Scenes[0].Create("Hint");
        tutorial.Tutorial_ForceCompleteStep(eTutorialStep.PaintChange_1);
        Assert.False(tutorial.CompleteIfCurrentStepAndDisableObject(hint, eTutorialStep.PaintChange_1));
        Assert.True(hint.IsActive);
        Assert.True(tutorial.CompleteIfCurrentStepAndDisableObject(hint, eTutorialStep.PaintChange_2));
        Assert.False(hint.IsActive);
        Assert.True(tutorial.Tutorial_IsStepCurrent(eTutorialStep.LocationChange_1));
    }
}
