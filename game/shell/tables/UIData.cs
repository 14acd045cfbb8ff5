namespace Streethaul.Shell;

public sealed class UIData
{
    public List<UIElementDefinition> Items = [];

    /// <summary>A template for each <see cref="eUIType"/>, in its order. Null for a screen that the game doesn't have.</summary>
    public List<Template?> uiTemplates = [];

    public static Dictionary<eUIType, UIElementDefinition> LookupByType => DefinitionLookups.Current.UiDefinitions;
    public static Dictionary<eUIType, Template?> TemplateLookupByType => DefinitionLookups.Current.UiTemplates;

    public static UIElementDefinition? UI_GetDefinition(eUIType type) => LookupByType.GetValueOrDefault(type);
    public static Template? UI_GetTemplate(eUIType type) => TemplateLookupByType.GetValueOrDefault(type);

    public static bool Compare(UIElementDefinition? a, UIElementDefinition? b) => a == b || a?.Type == b?.Type;
}
