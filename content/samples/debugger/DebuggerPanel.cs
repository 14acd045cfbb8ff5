using Streethaul.Sim;
using Streethaul.Sim.Samples.Debug;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content.Samples;

/// <summary>A panel in which the user chooses a situation, starts its cars, and changes where and when they start.</summary>
sealed class DebuggerPanel : SceneComponent
{
    /// <summary>Seconds after which the cars are started again. It takes longer if cars have to wait for each other.</summary>
    const float RoundSeconds = 16;

    /// <summary>Seconds in which a car that had to wait crosses the junction and drives off.</summary>
    const float SecondsToCross = 7;

    const float Width = 336, Border = 14, RowsTop = 190;

    /// <summary>The option with which each lane keeps its own car model.</summary>
    const string Mixed = "Mixed";

    Situation[] situations = null!;
    SimpleFollowCamera camera = null!;
    SceneObject panel = null!;
    Toggle[] tabs = null!;
    Label title = null!;
    Dropdown model = null!;

    SceneObject? rows; // in the panel
    SceneObject? marks; // on the road
    int shownSituation;
    double nextRound = double.PositiveInfinity;

    TrafficRoadDebugger Debugger => situations[shownSituation].Debugger;

    public static void Add(Scene scene, Situation[] situations, SimpleFollowCamera camera) =>
        scene.Create("Debugger panel").Add<DebuggerPanel>(p =>
        {
            p.situations = situations;
            p.camera = camera;
        });

    protected override void Wake()
    {
        Host.Ui.Focus.ArrowsSteer = true;
        Object.Add<RectTransform>(r => r.RootLayer = 6).Fill();
        panel = Object.Panel("Panel", Anchor.TopLeft, Border, Border, Width, RowsTop);
        var group = new ToggleGroup();
        tabs = [.. situations.Select((_, i) => AddTab(i, group))];
        title = panel.Text("", 18, Anchor.TopLeft, Border, 56, Width - 2 * Border, 26, bold: true);
        var send = panel.Button("Send", "Send cars", Icons.Play, Anchor.TopLeft, Border, 90, 180, 42, 18, isMain: true);
        send.HasFirstFocus = true;
        send.Clicked += StartCars;
        var clear = panel.Button("Clear", "Clear", 0, Anchor.TopRight, Border, 90, 120, 42, 18);
        clear.IsNavigable = false; // It has keys of its own. After them, Enter still has to send cars.
        clear.ShortcutKey = Key.Backspace;
        clear.ShortcutButton = GamepadButton.West;
        clear.Clicked += () =>
        {
            nextRound = double.PositiveInfinity;
            Debugger.Clear();
        };
        panel.Text("Model", 15, Anchor.TopLeft, Border, 144, 80, 32, Look.Quiet);
        model = panel.Dropdown("Model", Anchor.TopRight, Border, 144, 226, 32);
        model.SetOptions([Mixed, .. CarKinds.All.Select(kind => kind.Model.Name)]);
        model.Changed += ChooseModel;
    }

    Toggle AddTab(int i, ToggleGroup group)
    {
        const float step = (Width - 2 * Border + 8) / 4;
        var tab = panel.Toggle($"Situation {i + 1}", $"{i + 1}", 0, Anchor.TopLeft, Border + i * step, Border, step - 8, 34, group);
        tab.IsNavigable = false; // as for "Clear"
        tab.ShortcutKey = Key.Digit1 + i;
        tab.Changed += isOn =>
        {
            if (isOn)
                Show(i);
        };
        return tab;
    }

    protected override void FirstFrame() => tabs[0].IsOn = true;

    protected override void Removed() => Host.Ui.Focus.ArrowsSteer = false;

    protected override void EachFrame()
    {
        var step = (Host.Input.WentDown(GamepadButton.RightShoulder) ? 1 : 0) - (Host.Input.WentDown(GamepadButton.LeftShoulder) ? 1 : 0);
        if (step != 0)
            tabs[(shownSituation + step + tabs.Length) % tabs.Length].IsOn = true;
        if (HasWaitingCar())
            nextRound = Math.Max(nextRound, Host.Time.Now + SecondsToCross);
        if (Host.Time.Now > nextRound)
            StartCars();
    }

    /// <summary>Returns false if one of the cars has to stand still. Others may then wait for good.</summary>
    bool HasWaitingCar()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        var waits = false;
        if (Debugger.GetSpawnedCars() is { } cars)
            foreach (ref var car in cars)
            {
                if (entities.IsEnabled<TrafficIdleTag>(car.CarEntity))
                    return false;
                waits |= entities.TryRead(car.CarEntity, out SpeedComponent speed) && speed.Stands;
            }
        return waits;
    }

    void StartCars()
    {
        nextRound = Host.Time.Now + RoundSeconds;
        Debugger.Spawn();
    }

    void Show(int situation)
    {
        if (situation != shownSituation)
            Debugger.Clear();
        shownSituation = situation;
        title.Text = Debugger.description;
        Debugger.OnInspectorEnabled();
        model.SetWithoutEvent(Debugger.carModelType == CarModelType.LaneUnique ? 0 : Debugger.RuntimeCarModel + 1);
        nextRound = Host.Time.Now; // changes of the lanes take effect when the cars are started again
        camera.Follow?.Place(situations[situation].Eye, situations[situation].Sight);

        rows?.Destroy();
        marks?.Destroy();
        marks = Object.Scene.Create("Marks");
        var lanes = Debugger.TrafficSpawnTestInfos;
        rows = panel.Box("Lanes", Anchor.TopLeft, 0, RowsTop, Width, lanes.Count * LaneRow.Height);
        for (var i = 0; i < lanes.Count; i++)
            LaneRow.Add(rows, Debugger, lanes[i], i, lanes[i].HighLight ? LaneMark.Add(marks, lanes[i], i) : null);
        panel.Get<RectTransform>()!.SizeDelta = new(Width, RowsTop + lanes.Count * LaneRow.Height + 4);
    }

    void ChooseModel(int option)
    {
        Debugger.carModelType = option == 0 ? CarModelType.LaneUnique : CarModelType.Shared;
        if (option > 0)
            Debugger.RuntimeCarModel = option - 1;
    }
}
