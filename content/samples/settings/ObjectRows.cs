using System.Collections;
using System.Globalization;
using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Adds a row for each public setting of an object: buttons and fields for numbers, switches, and choices. Records inside the object can be
/// opened and closed with a click.
/// </summary>
/// <param name="open">Names of the open records. They stay open when the rows are created again.</param>
/// <param name="changed">Called when a value has changed.</param>
/// <param name="folded">Called when a record was opened or closed. The rows have to be created again then.</param>
sealed class ObjectRows(SceneObject list, float width, HashSet<string> open, Action changed, Action folded)
{
    const float Height = 30, Indent = 12, StepWidth = 26, FieldWidth = 66, TextSize = 14;
    const float NumberWidth = FieldWidth + 2 * StepWidth, ChoiceWidth = 190;

    static readonly string[] axes = ["east", "up", "north"], turnedAxes = ["right", "up", "ahead"], sides = ["width", "height", "length"];

    public void AddTitle(string title) => Begin(title, 0, Look.Accent, isBold: true);

    public void Add(object target, int depth = 0)
    {
        foreach (var field in PublicSettings.Of(target.GetType()).Where(field => IsShown(field, target)))
            AddValue(NameOf(field.Name), field.Type, () => field.Read(target), value => field.Write(target, value), depth);
    }

    static bool IsShown(RecordField field, object target) =>
        SettingNames.IsShown(field.Name) && field.ShowConditionsOf(target).All(static condition => condition());

    void AddValue(string name, Type type, Func<object?> read, Action<object> write, int depth)
    {
        switch (read())
        {
            case bool isOn:
                AddSwitch(Begin(name, depth), isOn, value => write(value));
                break;
            case int count:
                AddNumber(Begin(name, depth), count, 1, value => write((int)value));
                break;
            case float number:
                AddNumber(Begin(name, depth), number, StepOf(number), value => write(value));
                break;
            case Enum choice:
                AddChoice(Begin(name, depth, valueWidth: ChoiceWidth), choice, write);
                break;
            case Vector3:
                for (var axis = 0; axis < axes.Length; axis++)
                    AddAxis(name, axis, read, write, depth);
                break;
            case IList values:
                AddRecord($"{name} ({values.Count})", depth, () => AddElements(values, depth + 1));
                break;
            case { } record when PublicSettings.IsRecord(type):
                AddRecord(name, depth, () => Add(record, depth + 1));
                break;
        }
    }

    void AddElements(IList values, int depth)
    {
        for (var i = 0; i < values.Count; i++)
        {
            var index = i;
            AddValue($"{i + 1}", values[i]!.GetType(), () => values[index], value => values[index] = value, depth);
        }
    }

    void AddAxis(string name, int axis, Func<object?> read, Action<object> write, int depth)
    {
        var vector = (Vector3)read()!;
        AddNumber(Begin($"{name}: {AxesOf(name)[axis]}", depth), vector[axis], 1, value =>
        {
            var now = (Vector3)read()!;
            now[axis] = value;
            write(now);
        });
    }

    /// <summary>
    /// Names the axes of a vector. Only the place of a road piece is given in the directions of the map. All other vectors are relative to
    /// a piece, a car or a post, which can be turned.
    /// </summary>
    static string[] AxesOf(string name) =>
        name == "Place" ? axes
        : name.EndsWith("size", StringComparison.Ordinal) ? sides
        : turnedAxes;

    /// <summary>Returns by how much a click on a button changes a number. Small numbers change in small steps.</summary>
    static float StepOf(float number) => MathF.Abs(number) < 2 ? 0.1f : MathF.Abs(number) < 10 ? 0.5f : 1;

    // ---- widgets ----

    SceneObject Begin(string name, int depth, Color? color = null, bool isBold = false, float valueWidth = NumberWidth)
    {
        var row = list.Box(name, Anchor.TopLeft, 0, 0, width, Height);
        var left = 12 + depth * Indent;
        row.Text(name, TextSize, Anchor.Left, left, 0, width - left - valueWidth - 20, Height, color, isBold);
        return row;
    }

    void AddRecord(string name, int depth, Action addContent)
    {
        var row = list.Box(name, Anchor.TopLeft, 0, 0, width, Height);
        var isOpen = open.Contains(name);
        var button = row.Button(
            name,
            $"{name} {(isOpen ? "–" : "+")}",
            0,
            Anchor.Left,
            8 + depth * Indent,
            0,
            width - 22 - depth * Indent,
            Height - 4,
            TextSize);
        button.Clicked += () =>
        {
            if (!open.Remove(name))
                open.Add(name);
            folded();
        };
        if (isOpen)
            addContent();
    }

    void AddSwitch(SceneObject row, bool isOn, Action<bool> write)
    {
        var toggle = row.Toggle("Value", isOn ? "on" : "off", 0, Anchor.Right, 10, 0, FieldWidth, Height - 6, size: TextSize);
        toggle.SetWithoutEvent(isOn);
        toggle.Changed += value =>
        {
            write(value);
            toggle.Caption().Text = value ? "on" : "off";
            changed();
        };
    }

    void AddNumber(SceneObject row, float number, float step, Action<float> write)
    {
        var field = row.NumberField("Value", Anchor.Right, 10 + StepWidth, 0, FieldWidth, Height - 6);
        field.SetWithoutEvent(TextOf(number));
        field.Entered += text =>
        {
            if (float.TryParse(text, CultureInfo.InvariantCulture, out var typed))
                Enter(typed);
            else
                field.SetWithoutEvent(TextOf(number));
        };
        AddStep("–", 10 + StepWidth + FieldWidth, -step);
        AddStep("+", 10, step);

        void AddStep(string sign, float right, float by) =>
            row.Button(sign, sign, 0, Anchor.Right, right, 0, StepWidth, Height - 6, TextSize).Clicked += () => Enter(number + by);

        void Enter(float value)
        {
            number = Math.Clamp(value, -SettingsText.Farthest, SettingsText.Farthest);
            field.SetWithoutEvent(TextOf(number));
            write(number);
            changed();
        }
    }

    void AddChoice(SceneObject row, Enum choice, Action<object> write)
    {
        var type = choice.GetType();
        Enum[] values = [.. Enum.GetValues(type).Cast<Enum>().Where(value => ChoiceNames.IsOffered(value) || Equals(value, choice))];
        if (type.IsDefined(typeof(FlagsAttribute), inherit: false))
            values = [Everything(type), .. values.Except([Everything(type)])];
        var dropdown = row.Dropdown("Value", Anchor.Right, 10, 0, ChoiceWidth, Height - 4);
        dropdown.SetOptions(values.Select(value =>
            Equals(value, Everything(type)) ? "All" : ChoiceNames.Find(value) ?? NameOf($"{value}")));
        dropdown.SetWithoutEvent(Array.IndexOf(values, choice));
        dropdown.Changed += index =>
        {
            write(values[index]);
            changed();
        };

        static Enum Everything(Type mask) => (Enum)Enum.ToObject(mask, -1);
    }

    /// <summary>Turns a field's name into a label, for example "laneCount" into "Lane count".</summary>
    static string NameOf(string code)
    {
        var label = code.CamelToLabel();
        return SettingNames.Has(label) ? SettingNames.Of(label) : label[..1] + label[1..].ToLowerInvariant();
    }

    static string TextOf(float number) => (MathF.Round(number, 2) + 0f).ToString(CultureInfo.InvariantCulture);
}
