using System.ComponentModel.DataAnnotations;
using System.Globalization;

namespace Streethaul.Sim.Samples;

/// <summary>
/// A value of a settings record as the menu shows it: under which conditions it is visible, between which limits it can be changed, and how
/// it is written as text.
/// </summary>
sealed class MenuField
{
    const float DefaultMaximum = 1000;

    readonly RecordField stored;
    readonly AssetRecord record;
    readonly bool hasRange;

    MenuField(RecordField field, AssetRecord record)
    {
        stored = field;
        this.record = record;
        if (field.Declaration.GetAttribute<RangeAttribute>() is { } range)
        {
            hasRange = true;
            Minimum = Convert.ToSingle(range.Minimum, CultureInfo.InvariantCulture);
            Maximum = Convert.ToSingle(range.Maximum, CultureInfo.InvariantCulture);
        }
        ShowConditions = field.ShowConditionsOf(record);
    }

    public string Name => stored.Name;
    public Type Type => stored.Type;
    public float Minimum { get; }
    public float Maximum { get; } = DefaultMaximum;

    /// <summary>The field is visible if all these conditions are true.</summary>
    public IReadOnlyList<Func<bool>> ShowConditions { get; }
    public bool IsShown => ShowConditions.All(static condition => condition());
    public object Value { get => stored.Read(record)!; set => stored.Write(record, value); }

    /// <summary>The numbers, booleans and enums of a record, without those that are always hidden.</summary>
    public static IEnumerable<MenuField> Of(AssetRecord record) =>
        from field in RecordField.Of(record.GetType())
        where field.Type == typeof(float) || field.Type == typeof(int) || field.Type == typeof(bool) || field.Type.IsEnum
        where field.Declaration.GetAttribute<HideInViewAttribute>() is null
        select new MenuField(field, record);

    public static string TextOf(object value) => Convert.ToString(value, CultureInfo.InvariantCulture)!;

    /// <summary>Sets the value from a text. A text that doesn't fit the field's type is ignored.</summary>
    public void Read(string text)
    {
        if (Type == typeof(float) && float.TryParse(text, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number))
            Value = hasRange ? Limit(number) : number;
        else if (Type == typeof(int) && int.TryParse(text, CultureInfo.InvariantCulture, out var count))
            Value = hasRange ? (int)Limit(count) : count;
        else if (Type == typeof(bool) && bool.TryParse(text, out var isOn))
            Value = isOn;
        else if (Type.IsEnum && Enum.IsDefined(Type, text))
            Value = Enum.Parse(Type, text);
    }

    /// <summary>Limits a value to the range of the menu's slider.</summary>
    public float Limit(float value) => Math.Clamp(value, Minimum, Maximum);
}
