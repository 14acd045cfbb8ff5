using System.Numerics;
using System.Reflection;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Works on entities that are being baked, after all bakers. Found by its type; it needs no registration.</summary>
[CreatedOnRequest]
public abstract class BakingSystem : EntitySystem;

/// <summary>Where baking systems run, unless they say otherwise.</summary>
[CreatedOnRequest]
public sealed class BakingSystemGroup : SystemGroup;

[CreatedOnRequest]
public sealed class PostBakingSystemGroup : SystemGroup;

/// <summary>
/// Turns authored scene objects into entities, in a world of its own: first every baker, in the order
/// of the hierarchy, then the <see cref="BakingSystem"/>s. What only baking needs is taken off at the
/// end. <see cref="EntityManager.CopyFrom"/> brings the result into the live world.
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

    /// <param name="assemblies">Where to look for bakers and baking systems, beside the engine's own.</param>
    public SceneBaking(params ReadOnlySpan<Assembly> assemblies)
    {
        systems = World.GetOrCreate<BakingSystemGroup>();
        lastSystems = World.GetOrCreate<PostBakingSystemGroup>();
        foreach (Type type in TypesOf(assemblies))
        {
            if (type.IsSubclassOf(typeof(Baker)))
            {
                var baker = (Baker)Activator.CreateInstance(type)!;
                baker.Baking = this;
                bakers.Add(baker);
            }
            if (type.IsSubclassOf(typeof(BakingSystem)))
                (PlaceOf(type) == typeof(PostBakingSystemGroup) ? lastSystems : (SystemGroup)systems).Add(World.GetOrCreate(type));
        }
    }

    public EntityWorld World { get; } = new();
    public EntityManager Entities => World.Entities;

    /// <summary>The entity that stands for an authored object.</summary>
    public Entity EntityOf(SceneObject o, TransformUse use = TransformUse.Dynamic)
    {
        if (!entities.TryGetValue(o, out Baked baked))
            baked = new Baked(Entities.Create(), TransformUse.None);
        if (use > baked.Use && baked.Use == TransformUse.None)
            Entities.Add(baked.Entity, ComponentType.Of<LocalTransform>(), ComponentType.Of<LocalToWorld>());
        entities[o] = baked with { Use = use > baked.Use ? use : baked.Use };
        return baked.Entity;
    }

    /// <summary>A further entity that no authored object stands for; it belongs to the template that the source belongs to.</summary>
    public Entity CreateAdditional(SceneObject source)
    {
        Entity entity = Entities.Create();
        additional.Add((source, entity));
        return entity;
    }

    /// <summary>Runs all bakers over an authored object and everything below it. What has been baked already is left out.</summary>
    public void Bake(SceneObject root)
    {
        foreach (Component component in root.GetInChildren<Component>(includeInactive: true).ToArray())
        {
            if (!done.Add(component))
                continue;
            foreach (Baker baker in bakers)
                if (baker.Authored.IsInstanceOfType(component))
                    baker.Bake(component);
        }
    }

    /// <summary>From now on no baker looks at it.</summary>
    public void LeaveOut(Component component) => done.Add(component);

    /// <summary>As <see cref="Bake"/>, and lets all its entities come and go with a section.</summary>
    public void BakeInto(SceneSection section, SceneObject root)
    {
        sections[root] = section;
        Bake(root);
    }

    /// <summary>As <see cref="Bake"/>, and makes a template of it: its entities are hidden, and copied and destroyed together.</summary>
    public Entity BakeTemplate(SceneObject root)
    {
        Bake(root);
        Entity template = EntityOf(root);
        Entities.Add<DynamicBuffer<Companion>>(template);
        foreach (Entity part in PartsOf(root, template))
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
        for (Transform? t = o.Transform; t is not null; t = t.Parent)
            if (t == root.Transform)
                return true;
        return false;
    }

    /// <summary>Runs the baking systems and strips what only they need.</summary>
    public EntityManager Finish()
    {
        foreach (var (o, baked) in entities)
            Place(o, baked);
        PutIntoSections();
        systems.Update();
        lastSystems.Update();
        foreach (Entity entity in Entities.All())
            Strip(entity);
        return Entities;
    }

    void Place(SceneObject o, Baked baked)
    {
        if (baked.Use == TransformUse.None || !Entities.Exists(baked.Entity))
            return;
        Entities.Write<LocalToWorld>(baked.Entity).Value = o.Transform.World;
        SceneObject? above = baked.Use == TransformUse.Dynamic ? NearestDynamicAbove(o) : null;
        if (above is not null)
            Entities.Add(baked.Entity, new Parent(entities[above].Entity));
        Quaternion turn = above?.Transform.Rotation ?? Quaternion.Identity;
        Entities.Write<LocalTransform>(baked.Entity) = LocalTransform.At(
            above?.Transform.ToLocal(o.Transform.Position) ?? o.Transform.Position,
            Quaternion.Inverse(turn) * o.Transform.Rotation,
            o.Transform.LocalScale.X);
    }

    SceneObject? NearestDynamicAbove(SceneObject o)
    {
        for (Transform? t = o.Transform.Parent; t is not null; t = t.Parent)
            if (entities.TryGetValue(t.Object, out Baked baked) && baked.Use == TransformUse.Dynamic)
                return t.Object;
        return null;
    }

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
        for (Transform? t = o.Transform; t is not null; t = t.Parent)
            if (sections.TryGetValue(t.Object, out SceneSection section))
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
        foreach (ComponentType type in Entities.TypesOf(entity))
            if (type.IsBakingOnly)
                Entities.Remove(entity, type);
    }

    public void Dispose() => World.Dispose();

    static Type? PlaceOf(Type type) => type.GetCustomAttribute<RunsInAttribute>()?.Group;

    /// <summary>By name, since the compiler lists them by file.</summary>
    static IEnumerable<Type> TypesOf(ReadOnlySpan<Assembly> assemblies)
    {
        var types = new List<Type>(typeof(SceneBaking).Assembly.GetTypes());
        foreach (Assembly assembly in assemblies)
            types.AddRange(assembly.GetTypes());
        return types.Distinct()
            .Where(type => !type.IsAbstract && !type.ContainsGenericParameters)
            .OrderBy(type => type.FullName, StringComparer.Ordinal);
    }
}
