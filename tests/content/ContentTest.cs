using System.Reflection;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Creates all content of the game once, since a missing reference or a wrong name is logged as an error.</summary>
public class ContentTest
{
    public static TheoryData<string> SceneNames => [.. StartScenes.All.Keys];

    [Theory]
    [MemberData(nameof(SceneNames))]
    public void A_scene_runs_without_an_error(string name)
    {
        using var host = NewHost();
        host.Load(name);
        Step(host);
        Assert.Empty(host.LogLines.Errors);
        Assert.Empty(host.LogLines.Of(LogLevel.Warning));
        AssertNoTextIsCut(host);
        host.Input.Post(InputEvent.ButtonDown(1, GamepadButton.LeftStick)); // now the hints are those for a gamepad
        Step(host);
        AssertNoTextIsCut(host);
    }

    /// <summary>A button whose whole text is "…" looks cut too.</summary>
    static void AssertNoTextIsCut(Host host) =>
        Assert.DoesNotContain(host.FindAll<Label>(), static label => label.IsCut && label.Text != "…");

    [Fact]
    public void Every_template_creates_an_object_that_runs_without_an_error()
    {
        using var host = NewHost();
        // Light posts get their lights from the service in this scene.
        var scene = host.Load(
            "Templates",
            static s =>
                s.Create("Lights").Add<TrafficLightHybridService>(l =>
                    l.citySettingsInitializer = l.Object.Add<CitySettingsSimulationInitializer>()));
        var templates = Templates().Distinct().ToList();
        foreach (var template in templates)
            scene.Create(template);
        Step(host);
        Assert.NotEmpty(templates);
        Assert.Empty(host.LogLines.Errors);
    }

    static Host NewHost()
    {
        var host = new Host();
        StartScenes.Define(host);
        Fonts.Load(host);
        Servers.Connect(host);
        return host;
    }

    static void Step(Host host)
    {
        var taker = new PictureTaker();
        for (var i = 0; i < 10; i++)
        {
            host.Step(0.02f);
            taker.Take(host);
        }
    }

    static IEnumerable<Template> Templates()
    {
        const BindingFlags statics = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var field in typeof(Scenes)
            .Assembly.GetTypes()
            .Where(t => !t.ContainsGenericParameters)
            .SelectMany(t => t.GetFields(statics)))
        {
            if (field.FieldType == typeof(Template))
                yield return (Template)field.GetValue(null)!;
            else if (field.GetValue(null) is IEnumerable<Template> several)
                foreach (var template in several)
                    yield return template;
        }
    }
}
