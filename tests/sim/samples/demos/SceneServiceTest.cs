/*
 * Drives scene changes through SceneService and checks what the player sees and what remains
 * afterwards. The constructor defines "menu", "yard" and a "loading" scene with a bar, then opens
 * the menu. Go asks the current service for a scene, steps the host and records what is on show,
 * while Count measures the components left in the loaded scenes.
 */
using Streethaul.Engine;
using Streethaul.Sim.Samples.Demos;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player changes from one sample to the next and back.</summary>
public class SceneServiceTest
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly List<string> shown = [];
    int farewells;

    public SceneServiceTest()
    {
        // The order matters to the test that loads by index: 0 is "menu" and 2 is "yard".
        SceneList.Of(host).Names = ["menu", "loading", "yard"];
        foreach (var name in (ReadOnlySpan<string>)["menu", "yard"])
            host.DefineScene(name, scene => scene.Create("Service", scene.Create("Parent")).Add<SceneService>());
        host.DefineScene("loading", scene =>
        {
            var cover = scene.Create("Cover");
            cover.Add<LoadingScreen>(l =>
            {
                l.sliderImage = cover.Add<Slider>();
                l.progressText = cover.Add<Label>();
            });
        });
        host.Load("menu");
    }

    [Fact]
    public void Each_change_of_scene_shows_the_loading_screen_and_leaves_nothing_behind()
    {
        Go("yard");
        var objects = Count();
        for (var trip = 0; trip < 5; trip++)
        {
            Go("menu");
            Go("yard");
        }
        Assert.Equal(objects, Count());
        // One trip before the loop and 5 × 2 inside it make 11, so a handler that ran twice or not
        // at all would show here.
        Assert.Equal(11, farewells);
        Assert.Equal(["menu", "loading:0%", "loading:100%", "yard"], shown[..4]);
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_missing_scene_is_refused_and_other_scenes_can_still_be_loaded()
    {
        Service.LoadScene("moon");
        Service.LoadScene(-1);
        Assert.Equal(["Request scene 'moon' not found", "Request scene index -1 not found"], host.LogLines.Errors);

        // A second press while the first scene is still loading must change nothing.
        var service = Service;
        service.LoadScene(2);
        service.LoadScene(0);
        for (var i = 0; i < 10; i++)
            host.Step(0.02f);
        Assert.Equal("yard", host.ActiveScene!.Name);
    }

    SceneService Service => host.FindAll<SceneService>().Single();

    int Count() => host.Scenes.SelectMany(s => s.Roots).SelectMany(r => r.GetInChildren<Component>(true)).Count();

    void Go(string name)
    {
        Service.OnSceneUnloaded += () => farewells++;
        Service.LoadScene(name);
        for (var i = 0; i < 10; i++)
        {
            // The state is read before the step, so the first entry is the scene the trip starts
            // from. Repeats are dropped, which leaves one entry for each change.
            var now = LoadingScreen.Instance is { } screen && screen.Exists()
                ? "loading:" + screen.progressText.Text
                : host.ActiveScene!.Name;
            if (shown.Count == 0 || shown[^1] != now)
                shown.Add(now);
            host.Step(0.02f);
        }
    }
}
