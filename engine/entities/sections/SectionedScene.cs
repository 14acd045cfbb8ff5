/*
 * Splits a baked scene into sections and keeps the baked entities as the source for every later
 * load. The constructor copies section 0 first, then gives each other section an entity with
 * metadata and loads it. From then on SceneSectionSystem calls Unload and Load, and loaded records
 * which live copies belong to which section.
 */
using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>A baked scene. Its sections are copied to the live world when they are requested, and are destroyed there afterwards.</summary>
public sealed class SectionedScene
{
    readonly EntityManager baked, live;
    readonly Dictionary<SceneSection, List<Entity>> sections = [];
    readonly Dictionary<SceneSection, ICollection<Entity>> loaded = [];

    /// <summary>The copies of section 0. Other sections may refer to them; references between two other sections become null.</summary>
    readonly Dictionary<Entity, Entity> alwaysLoaded;

    /// <summary>Copies a baked scene to the live world, at first with all its sections.</summary>
    public static SectionedScene Load(EntityManager live, EntityManager baked) => new(live, baked);

    SectionedScene(EntityManager live, EntityManager baked)
    {
        this.baked = baked;
        this.live = live;
        foreach (var entity in baked.All())
        {
            // Entities without a section and those with index 0 share the default key, whatever
            // scene their section names.
            var section = baked.TryRead(entity, out SceneSection own) && own.Index != 0 ? own : default;
            if (!sections.TryGetValue(section, out var entities))
                sections[section] = entities = [];
            entities.Add(entity);
        }
        // This must come before any other section is loaded, because Load passes these copies on
        // to resolve references to section 0.
        alwaysLoaded = sections.Remove(default, out var always) ? live.CopyFrom(baked, always) : [];
        // Section entities made by a baker are handled first. AddSection enters their sections in
        // loaded, so the loop below creates entities only for the rest.
        foreach (var entity in alwaysLoaded.Values)
            if (live.Has<SectionMetadata>(entity))
                AddSection(entity, live.Read<SectionMetadata>(entity).Section);
        foreach (var section in sections.Keys)
            if (!loaded.ContainsKey(section))
                AddSection(live.Create(), section);
    }

    internal void Load(SceneSection section)
    {
        // A second request while the section is loaded does nothing, so there are no duplicate
        // copies.
        if (!loaded.ContainsKey(section))
            loaded.Add(section, live.CopyFrom(baked, sections[section], alwaysLoaded).Values);
    }

    internal void Unload(SceneSection section)
    {
        // Section 0 has no entry in loaded, so its copies can't be destroyed from here.
        if (!loaded.Remove(section, out var entities))
            return;
        foreach (var entity in entities)
            live.Destroy(entity);
    }

    void AddSection(Entity entity, SceneSection section)
    {
        live.Add(entity, new SectionMetadata
        {
            Section = section,
            Scene = this,
            Bounds = BoundsOf(section),
        });
        // Both flags are added along with the actual loading, so the system finds nothing to do
        // until a request is switched off.
        live.Add<RequestSceneLoaded>(entity);
        live.Add<IsSectionLoaded>(entity);
        Load(section);
    }

    Bounds BoundsOf(SceneSection section)
    {
        // Null means that no entity has been counted yet. An empty box instead would draw the
        // origin in: entities at 2 and 10 on an axis should give 2 to 10, not 0 to 10.
        Bounds? all = null;
        foreach (var entity in sections[section])
        {
            if (!baked.TryRead(entity, out LocalToWorld place))
                continue;
            // The box starts as a point, so an entity without a mesh still counts with its
            // position.
            var box = new Bounds(place.Position, Vector3.Zero);
            if (baked.TryRead(entity, out MeshInstance shown))
                box.Include(shown.Mesh.Bounds.Transformed(place.Value));
            if (all is { } known)
                box.Include(known);
            all = box;
        }
        return all ?? default;
    }
}
