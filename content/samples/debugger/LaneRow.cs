using Streethaul.Sim.Samples.Debug;

namespace Streethaul.Content.Samples;

/// <summary>The row of the panel that sets where, when and how the car of one lane starts.</summary>
static class LaneRow
{
    public const float Height = 78;

    const float MostDelay = 8; // seconds

    public static void Add(SceneObject rows, TrafficRoadDebugger debugger, TrafficSpawnTestInfo lane, int number, LaneMark? mark)
    {
        var row = rows.Panel($"Lane {number + 1}", Anchor.TopLeft, 10, number * Height, 316, Height - 6, Look.Inner, cut: 0);
        row.Edge(LaneMark.ColorOf(number), top: 0);
        AddSlider(row, 16, "start", lane.NormalizedPathPosition, 1, value => $"{value * lane.Path!.PathLength:0} m", value =>
        {
            lane.NormalizedPathPosition = value;
            mark?.MoveArrow();
            debugger.OnListChanged();
        });
        AddSlider(row, 170, "delay", lane.SpawnDelay, MostDelay, static value => $"{value:0.0} s", value =>
        {
            lane.SpawnDelay = value;
            debugger.OnListChanged();
        });
        AddSwitch(row, 16, "stands still", lane.IdleCar, isOn => lane.IdleCar = isOn, debugger);
        AddSwitch(row, 170, "only once", lane.SpawnOnce, isOn => lane.SpawnOnce = isOn, debugger);
    }

    static void AddSlider(SceneObject row, float x, string name, float value, float most, Func<float, string> write, Action<float> changed)
    {
        row.Text(name, 14, Anchor.TopLeft, x, 4, 60, 18, Look.Quiet);
        var figure = row.Text(write(value), 14, Anchor.TopLeft, x + 70, 4, 66, 18, bold: true, align: Anchor.Right);
        var slider = row.Slider(name, Anchor.TopLeft, x, 20, 136, 20);
        slider.Max = most;
        slider.SetWithoutEvent(value);
        slider.Changed += changed;
        slider.Changed += v => figure.Text = write(v);
    }

    static void AddSwitch(SceneObject row, float x, string name, bool isOn, Action<bool> set, TrafficRoadDebugger debugger)
    {
        var toggle = row.Toggle(name, name, 0, Anchor.TopLeft, x, 44, 136, 24, size: 14);
        toggle.SetWithoutEvent(isOn);
        toggle.Changed += value =>
        {
            set(value);
            debugger.OnListChanged();
        };
    }
}
