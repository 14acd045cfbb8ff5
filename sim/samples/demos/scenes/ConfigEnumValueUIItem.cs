namespace Streethaul.Sim.Samples.Demos;

/// <summary>A setting with a few named values.</summary>
public class ConfigEnumValueUIItem : ConfigItemBase
{
    public Label valueNameText = null!;
    public Dropdown dropDown = null!;

    Type enumType = null!;
    List<string>? values;

    public void Initialize(string name, object? value, Type enumType, Action<object> callback)
    {
        valueNameText.Text = name;
        this.enumType = enumType;
        if (values is null)
            dropDown.SetOptions(values = [.. Enum.GetNames(enumType)]);
        if (values.Count == 0)
            return;
        SetValue(value);
        dropDown.Changed += index => Select(index, callback);
    }

    public void SetValue(object? value)
    {
        if (value is not null)
            dropDown.Value = values!.IndexOf(value.ToString()!);
    }

    /// <summary>Ignores a name that the type doesn't have. An exception of the listener is logged, and the menu stays usable.</summary>
    void Select(int index, Action<object> callback)
    {
        if (index < 0 || index >= dropDown.Options.Count || !Enum.TryParse(enumType, dropDown.Options[index], out var chosen))
            return;
        try
        {
            callback(chosen!);
        }
        catch (Exception e)
        {
            Log.Warning($"The setting '{valueNameText.Text}' can't be changed to {chosen}: {e.Message}");
        }
    }
}
