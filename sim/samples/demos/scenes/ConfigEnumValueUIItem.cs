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
        dropDown.Changed += index => Choose(index, callback);
    }

    public void SetValue(object? value)
    {
        if (value is not null)
            dropDown.Value = values!.IndexOf(value.ToString()!);
    }

    /// <summary>A name that the type doesn't have changes nothing, and neither does an error of the listener.</summary>
    void Choose(int index, Action<object> callback)
    {
        if (index < 0 || index >= dropDown.Options.Count || !Enum.TryParse(enumType, dropDown.Options[index], out object? chosen))
            return;
        try
        {
            callback(chosen!);
        }
        catch (Exception e)
        {
            Log.Warning($"'{valueNameText.Text}' could not become {chosen}: {e.Message}");
        }
    }
}
