using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Lists the values of a settings record. Each row has a widget that changes its value, and writes it to the record at once.
/// </summary>
public sealed class MainMenuConfigView : SceneComponent
{
    PlayerMenuSettings playerSelectionData = new();
    readonly List<ConfigItemBase> items = [];

    /// <summary>Contains the rows.</summary>
    public SceneObject panel = null!;
    public Template configSliderValueUIItemTemplate = null!, configBoolValueUIItem = null!, configEnumValueUIItemTemplate = null!;

    /// <summary>The values before any change, by the names of their fields.</summary>
    public Dictionary<string, string> InitialValues { get; } = [];

    /// <summary>Whether the player has changed a value of the displayed record.</summary>
    public bool HasCustomParam { get; private set; }

    public event Action<ParamData> OnConfigChanged = static _ => { };

    public void Init(PlayerMenuSettings playerSelectionData) => this.playerSelectionData = playerSelectionData;

    /// <param name="initial">Whether changed values are reset to their initial ones.</param>
    public void DrawConfig(AssetRecord? configObj, bool initial)
    {
        Clear();
        if (configObj is null)
            return;
        foreach (var field in MenuField.Of(configObj))
        {
            TryToSetValue(configObj, field, initial);
            InitialValues[field.Name] = playerSelectionData.TryToGetParam(configObj.Name, field.Name)?.InitialValue
                ?? MenuField.TextOf(field.Value);
        }
        // The rows are created after all values were set, because the condition for a row may depend on a later value.
        foreach (var field in MenuField.Of(configObj))
            items.Add(CreateRow(configObj, field));
    }

    /// <summary>Writes the saved values to a record without displaying it.</summary>
    public void ApplySaved(AssetRecord record)
    {
        foreach (var field in MenuField.Of(record))
            TryToSetValue(record, field, initial: false);
    }

    public void Clear()
    {
        HasCustomParam = false;
        items.Clear();
        InitialValues.Clear();
        panel.Transform.ClearChilds();
    }

    protected override void EachFrame()
    {
        foreach (var item in items)
            item.CheckShowState();
    }

    void TryToSetValue(AssetRecord record, MenuField field, bool initial)
    {
        if (playerSelectionData.TryToGetParam(record.Name, field.Name) is not { } saved)
            return;
        field.Read(initial ? saved.InitialValue : saved.Value);
        if (!initial)
            HasCustomParam = true;
    }

    ConfigItemBase CreateRow(AssetRecord record, MenuField field)
    {
        var row = CreateRow(field, (value, text) =>
        {
            field.Value = value;
            HasCustomParam = true;
            OnConfigChanged(new()
            {
                ConfigName = record.Name,
                ParamName = field.Name,
                InitialValue = InitialValues[field.Name],
                Value = text
            });
        });
        row.Initialize(field.ShowConditions, orCondition: false, canShow: field.IsShown);
        return row;
    }

    /// <param name="change">Called with the new value and its text.</param>
    ConfigItemBase CreateRow(MenuField field, Action<object, string> change)
    {
        var label = field.Name.CamelToLabel();
        if (field.Type == typeof(bool))
        {
            var flag = Create<ConfigBoolValueUIItem>(configBoolValueUIItem);
            flag.Initialize(label, (bool)field.Value, isOn => change(isOn, MenuField.TextOf(isOn)));
            return flag;
        }
        if (field.Type.IsEnum)
        {
            var choice = Create<ConfigEnumValueUIItem>(configEnumValueUIItemTemplate);
            choice.Initialize(label, field.Value, field.Type, value => change(value, MenuField.TextOf(value)));
            return choice;
        }
        var isWhole = field.Type == typeof(int);
        var number = Create<ConfigSliderValueUIItem>(configSliderValueUIItemTemplate);
        number.slider.Min = field.Minimum;
        number.Initialize(label, Convert.ToSingle(field.Value), value =>
        {
            value = field.Limit(value);
            var selected = isWhole ? (object)(int)value : value; // without the cast, both results would be floats
            change(selected, MenuField.TextOf(selected));
        }, isWhole, field.Maximum);
        return number;
    }

    T Create<T>(Template template) where T : ConfigItemBase => panel.Scene.Create(template, panel).Get<T>()!;
}
