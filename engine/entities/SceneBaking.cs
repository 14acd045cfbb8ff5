using System.Reflection;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>
/// Turns authored scene objects into entities, in a world of its own: first every baker, in the order of the hierarchy, then the systems of
/// <see cref="BakingSystemGroup"/>. What only baking needs is taken off at the end.
/// </summary>
public sealed class SceneBaking
{
    readonly Dictionary<SceneObject, Entity> entities = [];

    public EntityManager Entities { get; } = new();

    /// <summary>The entity that stands for an authored object, with its placement.</summary>
    public Entity EntityOf(SceneObject o)
    {
        if (entities.TryGetValue(o, out Entity entity)) return entity;
        entity = Entities.Create();
        entities.Add(o, entity);
        Entities.Add(entity, LocalTransform.At(o.Transform.Position, o.Transform.Rotation, o.Transform.LocalScale.X));
        Entities.Add(entity, new LocalToWorld { Value = o.Transform.World });
        return entity;
    }

    /// <summary>Runs the bakers of the assemblies over an authored object and all below it.</summary>
    public void Bake(SceneObject root, params ReadOnlySpan<Assembly> assemblies)
    {
        var bakers = new List<Baker>();
        foreach (var assembly in assemblies)
            foreach (var type in assembly.GetTypes())
                if (type.IsSubclassOf(typeof(Baker)) && !type.IsAbstract)
                    bakers.Add((Baker)Activator.CreateInstance(type)!);
        foreach (var baker in bakers) baker.Baking = this;
        foreach (var component in root.GetInChildren<Component>(includeInactive: true).ToArray())
            foreach (var baker in bakers)
                if (baker.Authored.IsInstanceOfType(component)) baker.Bake(component);
    }
}
