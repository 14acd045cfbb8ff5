using System.Numerics;
using System.Reflection;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>A system that runs on the entities after all bakers. It is found by its type, so it needs no registration.</summary>
[CreatedOnRequest]
public abstract class BakingSystem : EntitySystem;

/// <summary>The group of all baking systems that don't name another one.</summary>
[CreatedOnRequest]
public sealed class BakingSystemGroup : SystemGroup;

[CreatedOnRequest]
public sealed class PostBakingSystemGroup : SystemGroup;

/// <summary>
/// Turns authored scene objects into entities, in a separate world. First all bakers run, in the order of the hierarchy, and then all
/// <see cref="BakingSystem"/>s. At the end everything is removed that only baking needs. <see cref="EntityManager.CopyFrom"/> then
/// copies the result to the live world.
/// </summary>
public sealed class SceneBaking : IDisposable
{
    record struct Baked(Entity Entity, TransformUse Use);

    readonly Dictionary<SceneObject, Baked> entities = [];
    readonly List<(SceneObject Source, Entity Entity)> additional = [];
    readonly HashSet<Component> done = [];
    readonly Dictionary<SceneObject, SceneSection> sections = [];
    readonly List<Baker> bakers = [];
    readonly BakingSystemGroup systems;
    readonly PostBakingSystemGroup lastSystems;

    /// <param name="assemblies">Assemblies with bakers and baking systems, in addition to the engine's own.</param>
    public SceneBaking(params ReadOnlySpan<Assembly> assemblies)
    {
        systems = World.GetOrCreate<BakingSystemGroup>();
        lastSystems = World.GetOrCreate<PostBakingSystemGroup>();
        foreach (var type in TypesOf(assemblies))
        {
            if (type.IsSubclassOf(typeof(Baker)))
            {
                var baker = (Baker)Activator.CreateInstance(type)!;
                baker.Baking = this;
                bakers.Add(baker);
            }
            else
                (PlaceOf(type) == typeof(PostBakingSystemGroup) ? lastSystems : (SystemGroup)systems).Add(World.GetOrCreate(type));
        }
    }

    public EntityWorld World { get; } = new();
    public EntityManager Entities => World.Entities;

    /// <summary>The entity of an authored object. It is created at the first call.</summary>
    public Entity EntityOf(SceneObject o, TransformUse use = TransformUse.Dynamic)
    {
        if (!entities.TryGetValue(o, out var baked))
            baked = new Baked(Entities.Create(), TransformUse.None);
        if (use > baked.Use && baked.Use == TransformUse.None)
            Entities.Add(baked.Entity, ComponentType.Of<LocalTransform>(), ComponentType.Of<LocalToWorld>());
        entities[o] = baked with { Use = use > baked.Use ? use : baked.Use };
        return baked.Entity;
    }

    /// <summary>Creates a further entity that has no scene object. If the source becomes part of a template, so does the entity.</summary>
    public Entity CreateAdditional(SceneObject source)
    {
        var entity = Entities.Create();
        additional.Add((source, entity));
        return entity;
    }

    /// <summary>Runs all bakers on an authored object and everything below it. Components that are already baked are skipped.</summary>
    public void Bake(SceneObject root)
    {
        foreach (var component in root.GetInChildren<Component>(includeInactive: true).ToArray())
        {
            if (!done.Add(component))
                continue;
            foreach (var baker in bakers)
                if (baker.Authored.IsInstanceOfType(component))
                    baker.Bake(component);
        }
    }

    /// <summary>Makes all bakers skip the component.</summary>
    public void Skip(Component component) => done.Add(component);

    /// <summary>Bakes an object into a section, with which all its entities are loaded and unloaded.</summary>
    public void BakeInto(SceneSection section, SceneObject root)
    {
        sections[root] = section;
        Bake(root);
    }

    /// <summary>Bakes an object as a template. Its entities are skipped by queries, and are copied and destroyed together.</summary>
    public Entity BakeTemplate(SceneObject root)
    {
        Bake(root);
        var template = EntityOf(root);
        Entities.Add<DynamicBuffer<Companion>>(template);
        foreach (var part in PartsOf(root, template))
        {
            Entities.Add<EntityTemplate>(part);
            Entities.Buffer<Companion>(template).Add(new Companion(part));
        }
        return template;
    }

    List<Entity> PartsOf(SceneObject root, Entity first)
    {
        List<Entity> parts = [first];
        foreach (var (o, baked) in entities)
            if (baked.Entity != first && IsWithin(o, root))
                parts.Add(baked.Entity);
        foreach (var (source, entity) in additional)
            if (IsWithin(source, root))
                parts.Add(entity);
        return parts;
    }

    static bool IsWithin(SceneObject o, SceneObject root)
    {
        for (var t = o.Transform; t is not null; t = t.Parent)
            if (t == root.Transform)
                return true;
        return false;
    }

    /// <summary>Runs the baking systems, and removes everything that only baking needs.</summary>
    public EntityManager Finish()
    {
        foreach (var (o, baked) in entities)
            Place(o, baked);
        PutIntoSections();
        systems.Update();
        lastSystems.Update();
        foreach (var entity in Entities.All())
            Strip(entity);
        return Entities;
    }

    void Place(SceneObject o, Baked baked)
    {
        if (baked.Use == TransformUse.None || !Entities.Exists(baked.Entity))
            return;
        Entities.Write<LocalToWorld>(baked.Entity).Value = o.Transform.World;
        var above = baked.Use == TransformUse.Dynamic ? NearestDynamicAbove(o) : null;
        if (above is not null)
            Entities.Add(baked.Entity, new Parent(entities[above].Entity));
        var parentRotation = above?.Transform.Rotation ?? Quaternion.Identity;
        Entities.Write<LocalTransform>(baked.Entity) = LocalTransform.At(
            above?.Transform.ToLocal(o.Transform.Position) ?? o.Transform.Position,
            Quaternion.Inverse(parentRotation) * o.Transform.Rotation,
            o.Transform.LocalScale.X);
    }

    /// <summary>Objects above a template are only where it was authored: its copies don't move with them.</summary>
    SceneObject? NearestDynamicAbove(SceneObject o)
    {
        while (!IsTemplate(o) && o.Transform.Parent is { } parent)
        {
            o = parent.Object;
            if (entities.TryGetValue(o, out var baked) && baked.Use == TransformUse.Dynamic)
                return o;
        }
        return null;
    }

    bool IsTemplate(SceneObject o) =>
        entities.TryGetValue(o, out var baked) && Entities.TryRead(baked.Entity, out DynamicBuffer<Companion>? _);

    void PutIntoSections()
    {
        if (sections.Count == 0)
            return;
        foreach (var (o, entity) in entities.Select(made => (made.Key, made.Value.Entity)).Concat(additional))
            if (Entities.Exists(entity) && SectionOf(o) is { } section)
                Entities.Add(entity, section);
    }

    SceneSection? SectionOf(SceneObject o)
    {
        for (var t = o.Transform; t is not null; t = t.Parent)
            if (sections.TryGetValue(t.Object, out var section))
                return section;
        return null;
    }

    void Strip(Entity entity)
    {
        if (!Entities.Exists(entity))
            return;
        if (Entities.Has<BakingOnlyEntity>(entity))
        {
            Entities.Destroy(entity);
            return;
        }
        foreach (var type in Entities.TypesOf(entity))
            if (type.IsBakingOnly)
                Entities.Remove(entity, type);
    }

    public void Dispose() => World.Dispose();

    static Type? PlaceOf(Type type) => type.GetCustomAttribute<RunsInAttribute>()?.Group;

    /// <summary>All bakers and baking systems, sorted by name. The compiler's own order would change when a file is moved.</summary>
    static IEnumerable<Type> TypesOf(ReadOnlySpan<Assembly> assemblies)
    {
        var types = new List<Type>(typeof(SceneBaking).Assembly.GetTypes());
        foreach (var assembly in assemblies)
            types.AddRange(assembly.GetTypes());
        return types.Distinct()
            .Where(type => type.IsSubclassOf(typeof(Baker)) || type.IsSubclassOf(typeof(BakingSystem)))
            .Where(type => !type.IsAbstract && !type.ContainsGenericParameters)
            .OrderBy(type => type.FullName, StringComparer.Ordinal);
    }
}
