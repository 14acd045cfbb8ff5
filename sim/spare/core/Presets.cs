/*
 * Defines assets that map enum or string keys to templates. Code that handles any kind of preset
 * reads the abstract Templates property, and each kind returns its own templateData there, so both
 * names lead to the same dictionary. A template may be null, so readers must check for it.
 */
namespace Streethaul.Sim;

/// <summary>Lists templates by a key. Factories create copies of them.</summary>
public abstract class BasePreset : AssetRecord;

/// <typeparam name="TSceneObject">The component that each template has.</typeparam>
public abstract class BasePreset<T, TSceneObject> : BasePreset where T : notnull where TSceneObject : Component
{
    public abstract AbstractSerializableDictionary<T, Template?> Templates { get; }
}

public abstract class EnumPreset<T, TSceneObject> : BasePreset<T, TSceneObject> where T : struct, Enum where TSceneObject : Component
{
    public class FactoryDataDictionary : AbstractSerializableDictionary<T, Template?>;

    public FactoryDataDictionary templateData = [];

    public override AbstractSerializableDictionary<T, Template?> Templates => templateData;
}

/// <summary>
/// Unlike EnumPreset, this class isn't abstract, so it can be used without a subclass.
/// </summary>
public class StringPreset<TSceneObject> : BasePreset<string, TSceneObject> where TSceneObject : Component
{
    public class FactoryDataDictionary : AbstractSerializableDictionary<string, Template?>;

    public FactoryDataDictionary templateData = [];

    public override AbstractSerializableDictionary<string, Template?> Templates => templateData;
}
