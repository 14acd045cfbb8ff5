namespace Streethaul.Sim;

/// <summary>
/// Provides copies of several templates by a key. For each copy, it returns the component <typeparamref name="TSceneObject"/>.
/// </summary>
public abstract class SimpleTypedFactoryBase<T, TSceneObject> : FactoryBase where T : notnull where TSceneObject : Component
{
    public class FactoryDataDictionary : AbstractSerializableDictionary<T, Template?>;

    readonly Dictionary<T, ObjectPool> pool = [];
    bool generated;

    protected abstract AbstractSerializableDictionary<T, Template?>? Templates { get; }

    private protected override void CreatePools() => GeneratePool();

    protected virtual void GeneratePool()
    {
        if (ReadTemplates() is not { } templates)
            return;
        SetUpPools(templates, pool);
        generated = true;
    }

    /// <summary>A factory whose templates can't be read has none. They are read again at the next request.</summary>
    AbstractSerializableDictionary<T, Template?>? ReadTemplates()
    {
        try
        {
            return Templates;
        }
        catch (Exception e)
        {
            Log.Error($"The templates of {Object.Name} can't be read: {e}");
            return null;
        }
    }

    /// <summary>Returns null for a key without a template.</summary>
    public virtual TSceneObject? Get(T key)
    {
        if (!generated)
            GeneratePool();
        return pool.GetValueOrDefault(key)?.Pop()?.Get<TSceneObject>();
    }
}

public abstract class SimpleEnumKeyFactoryBase<TEnum, TSceneObject> : SimpleTypedFactoryBase<TEnum, TSceneObject>
    where TEnum : struct, Enum where TSceneObject : Component;

public abstract class SimpleStringKeyFactoryBase<TSceneObject>
    : SimpleTypedFactoryBase<string, TSceneObject> where TSceneObject : Component;
