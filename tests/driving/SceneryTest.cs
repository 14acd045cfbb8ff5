using System.Numerics;
using Dravelin;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Splines;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests;

public class SceneryTest
{
    [Theory]
    [InlineData("https://maps.example/place/x!3d55.6761!4d12.5683!16s@1.5,2.5,15z", 0, "55.6761", "12.5683")]
    [InlineData("https://maps.example/search/55.6761,+12.5683?entry=tts", 1, "55.6761", "12.5683")]
    [InlineData("https://maps.example/@-33.8688,151.2093,15z", 2, "-33.8688", "151.2093")]
    [InlineData("https://maps.example/place/!3d-33.8688!4d151.2093!@-33.8,151.2,15z", 2, "-33.8", "151.2")]
    [InlineData("https://maps.example/@55,12", -1, "", "")]
    public void A_position_is_read_from_a_shared_map_link(string address, int pattern, string latitude, string longitude) =>
        Assert.Equal((pattern, latitude, longitude), LocationLink.Read(address));

    [Fact]
    public void Traffic_lights_alternate_and_never_show_green_together()
    {
        using var host = new Host();
        var shown = new List<string>();
        host.Load("Crossing", s =>
        {
            var north = s.Create("North").Add<Lamp>();
            var east = s.Create("East").Add<Lamp>();
            s.Create("Manager").Add<TrafficLightManager>(m =>
                m.PhaseList = [new() { TrafficLights = [north] }, new() { TrafficLights = [east] }]);
            s.Create("Watch").Add<Watch>(w => w.Seen = () =>
            {
                var now = north.Colors + "|" + east.Colors;
                if (shown.LastOrDefault()?.EndsWith(' ' + now) != true)
                    shown.Add($"{MathF.Round((float)host.Time.Now)} {now}");
            });
        });
        for (var i = 0; i < 18 * 50; i++)
            host.Step(0.02f);
        Assert.Equal(["0 ry|r", "2 g|r", "12 y|r", "14 r|r", "15 r|ry", "17 r|g"], shown);
    }

    [Fact]
    public void A_junction_blinks_yellow_until_its_lights_start_and_when_they_fail()
    {
        using var host = new Host();
        var halo = default(SceneObject)!;
        var manager = default(TrafficLightManager)!;
        host.Load("Crossing", s =>
        {
            halo = s.Create("Halo");
            var red = s.Create("Red");
            var green = s.Create("Green");
            var light = s.Create("Light").Add<RealTrafficLight>(l =>
            {
                l.Red = new(Halo: red);
                l.Yellow = new(Halo: halo);
                l.Green = new(Halo: green);
            });
            manager = s.Create("Manager").Add<TrafficLightManager>(m => m.PhaseList = [new() { TrafficLights = [light] }]);
            s.Create("Demo").Add<TL_Demo>(d =>
            {
                d.initialDelay = 5;
                d.malfunctionDelay = 20;
                d.malfunctionMinTime = 3;
                d.malfunctionMaxTime = 4;
            });
        });
        var blinks = new List<bool>();
        var programs = new List<string>();
        for (var i = 0; i < 32 * 50; i++)
        {
            host.Step(0.02f);
            if (i < 200 && i % 50 == 25)
                blinks.Add(halo.IsActive);
            if (programs.LastOrDefault()?.StartsWith(manager.GetProgram().ToString()) != true)
                programs.Add($"{manager.GetProgram()} {host.Time.Now:0}");
        }
        Assert.Equal([true, false, true, false], blinks);
        Assert.Equal(["Malfunction 0", "Main 5", "Malfunction 25"], programs.Take(3));
        Assert.Contains(programs[3], (string[])["Main 28", "Main 29"]);
    }

    [Fact]
    public void A_street_name_fades_while_its_sign_moves_away()
    {
        using var host = new Host();
        WorldText name = null!;
        host.Load("Street", s =>
        {
            s.Create("Camera").Add<Camera>();
            var sign = s.Create("Name");
            sign.Transform.LocalPosition = new(0, 0, 40);
            name = sign.Add<WorldText>();
            sign.Add<RoadNameText>();
            sign.Add<LocalPingPong>(p =>
            {
                p.ToPosition = new(0, 0, 160);
                p.Time = 1.2f;
            });
        });
        var seen = new List<float>();
        for (var i = 0; i < 24; i++)
        {
            host.Step(0.1f);
            seen.Add(name.IsVisible ? name.Color.A : -1);
        }
        Assert.Equal([1, 0.5f, -1, 0.5f, 1], new[] { 0, 5, 11, 17, 23 }.Select(i => MathF.Round(seen[i], 2)));
    }

    [Fact]
    public void A_steering_wheel_follows_the_finger_and_turns_back()
    {
        using var host = new Host();
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        SteeringWheel wheel = null!;
        host.Load(
            "Ui",
            s => wheel = s.Create("Wheel").Add<RectTransform>(r => r.Place(Anchor.BottomLeft, 0, 0, 200, 200)).Object.Add<SteeringWheel>());
        host.Step(0.02f);
        var middle = wheel.Object.Get<RectTransform>()!;
        middle.Pivot = new(0.5f);
        middle.AnchoredPosition = new(100);
        host.Input.Post(InputEvent.PointerDown(middle.PixelPosition + new Vector2(0, 80), pointer: 1));
        host.Input.Post(InputEvent.PointerDown(middle.PixelPosition + new Vector2(-80, 0), pointer: 2));
        host.Input.Post(InputEvent.PointerMoved(middle.PixelPosition + new Vector2(80, 0), new(80, -80), pointer: 1));
        host.Step(0.02f);
        Assert.Equal(27 / 135f, wheel.steerNormalized, 0.001f);
        Assert.Equal(-27, middle.Rotation, 0.01f);
        host.Input.Post(InputEvent.PointerUp(default, pointer: 1));
        for (var i = 0; i < 8; i++)
            host.Step(0.02f);
        Assert.Equal(0, wheel.steerNormalized);
    }

    [Fact]
    public void A_steering_wheel_ignores_a_second_finger_and_is_released_when_the_window_loses_the_focus()
    {
        using var host = new Host();
        SteeringWheel wheel = null!;
        host.Load("Ui", s =>
        {
            wheel = s.Create("Wheel").Add<RectTransform>(r => r.Place(Anchor.Middle, 0, 0, 100, 100)).Object.Add<SteeringWheel>();
            s.Create("Area").Add<RectTransform>(r => r.Place(Anchor.Middle, 0, 0, 400, 400)).Object.Add<WheelArea>(a => a.wheel = wheel);
        });
        host.Step(0.02f);
        var middle = wheel.Get<RectTransform>()!.PixelPosition;
        host.Input.Post(InputEvent.PointerDown(middle + new Vector2(0, 150), pointer: 1));
        host.Input.Post(InputEvent.PointerDown(middle + new Vector2(-20, 0), pointer: 2));
        host.Input.Post(InputEvent.PointerMoved(middle + new Vector2(150, 0), default, pointer: 1));
        host.Step(0.2f);
        Assert.Equal(27 / 135f, wheel.steerNormalized, 0.001f);
        host.Input.Post(InputEvent.FocusLost());
        host.Step(0.2f);
        Assert.Equal(0, wheel.steerNormalized);
    }

    [Theory]
    [InlineData("""{"allRoads":[{"roadX":[0,5],"roadZ":[1,2]},{"roadX":[5,0],"roadZ":[2,1]},{"roadX":[0,5],"roadZ":[1,3]}]}""", 2)]
    [InlineData("""{"allRoads":[{"roadX":[0,5],"roadZ":[1]},{"roadX":[0,5],"roadZ":[1,2]}]}""", null)]
    [InlineData("""{"allRoads":[{"road""", null)]
    public void Duplicates_are_removed_from_a_road_file_and_a_damaged_one_is_reported(string text, int? kept)
    {
        using var host = new Host();
        var folder = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText($"{folder}/roadData0.json", text);
        var before = new AllRoads();
        var files = new ManualTrafficGeneration { folder = folder, savedRoads = before };
        files.Load();
        Directory.Delete(folder, recursive: true);
        if (kept is { } count)
            Assert.Equal(count, files.savedRoads.allRoads.Count);
        else
        {
            Assert.Same(before, files.savedRoads);
            Assert.Contains($"{folder}/roadData0.json", Assert.Single(host.LogLines.Errors));
        }
    }

    [Fact]
    public void Cameras_are_switched_and_one_that_was_turned_swings_back_without_overshooting()
    {
        using var host = new Host();
        var rigs = new CameraRig[2];
        var switcher = new SwitchCameraPriority();
        var input = 1f;
        host.Load("Cameras", s =>
        {
            for (var i = 0; i < rigs.Length; i++)
                rigs[i] = s.Create("Rig").Add<CameraRig>(r => r.Orbit.X = 90);
            switcher = s.Create("Switch").Add<SwitchCameraPriority>(c => c.cams = rigs);
            switcher.Object.Add<SmartRecenter>(r =>
            {
                r.panTilt = rigs[0];
                r.panInput = () => input;
            });
        });
        foreach (var live in (int[])[0, 1, 0])
        {
            Assert.Same(rigs[live], VisibleWorld.Of(host).LiveRig);
            switcher.SwitchPriority();
        }

        host.Step(0.2f);
        Assert.Equal(90, rigs[0].Orbit.X);
        input = 0;
        for (var i = 0; i < 120; i++)
        {
            var before = rigs[0].Orbit.X;
            host.Step(0.1f);
            Assert.InRange(rigs[0].Orbit.X, 0, before);
        }
        Assert.Equal(0, rigs[0].Orbit.X);
    }

    /// <summary>A collision is reported only after it has slowed the body, so the speed before it must be stored.</summary>
    [Fact]
    public void A_sliding_crate_turns_into_its_direction_and_stores_its_speed_before_a_crash()
    {
        using var host = new Host();
        Body body = null!;
        Crash crash = null!;
        host.Load("Yard", s =>
        {
            var wall = s.Create("Wall");
            wall.Transform.Position = new(20, 0, 0);
            wall.Add<BoxCollider>(c => c.Size = new(1, 10, 100));
            var crate = s.Create("Crate");
            crate.Transform.Rotation = Rotations.Yaw(90);
            crate.Add<BoxCollider>();
            body = crate.Add<Body>(b => b.GravityFactor = 0);
            crate.Add<TrailerResistSidewaysForce>(r => r.rigidbodyReference = body);
            crash = crate.Add<Crash>(c => c.Before = crate.Add<CarVelocityCache>());
        });
        host.Step(0.02f);
        body.Velocity = new(10, 0, 5);
        host.StepFor(1, 0.02f);
        Assert.Equal(0, body.Velocity.Z, 0.01f);
        Assert.InRange(body.Velocity.X, 9, 10);
        host.StepFor(2, 0.02f);
        Assert.InRange(crash.Speeds.Before, 9, 10);
        Assert.InRange(crash.Speeds.After, -5, 5);
    }

    [Fact]
    public void A_scene_that_hides_the_mouse_pointer_hides_it_again_after_a_restart()
    {
        using var host = new Host();
        var window = new Window();
        host.Input.Devices = window;
        host.Load("Drive", s =>
        {
            s.Create("Pointer").Add<HideCursor>();
            s.Create("Menu").Add<Restart>();
        });
        Assert.True(window.HoldsMouse);
        window.HoldsMouse = false;
        host.FindAll<Restart>().Single().OnRestart();
        host.StepFor(1, 0.02f);
        Assert.True(window.HoldsMouse);
        Assert.Single(host.Scenes);
    }

    sealed class Crash : SceneComponent
    {
        public CarVelocityCache Before = null!;
        public (float Before, float After) Speeds;

        protected override void CollisionBegan(Contact contact) => Speeds = (Before.LastVelocity.X, Get<Body>()!.Velocity.X);
    }

    sealed class Window : IInputDevices
    {
        public bool HoldsMouse { get; set; }
        public bool TakesText { get; set; }
        public void Read(List<InputEvent> events) { }
    }

    sealed class Lamp : TrafficLightBase
    {
        public string Colors = "";
        public override void OnLightStateChanged(bool redLight, bool yellowLight, bool greenLight) =>
            Colors = (redLight ? "r" : "") + (yellowLight ? "y" : "") + (greenLight ? "g" : "");
    }

    sealed class Watch : SceneComponent
    {
        public Action Seen = null!;
        protected override void LateFrame() => Seen();
    }
}
