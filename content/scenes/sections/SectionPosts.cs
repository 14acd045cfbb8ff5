using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Shows a post in every section of the roads that is loaded.</summary>
sealed class SectionPosts : SceneComponent
{
    static readonly Mesh post = Build();
    readonly Dictionary<Entity, SceneObject> posts = [];
    Query sections = null!;

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    static Mesh Build()
    {
        var shape = new MeshBuilder();
        shape.Box(new(-1.2f, 0, -1.2f), new(1.2f, 13, 1.2f), Color.Hex("3fbf5a"));
        return shape.ToMesh("Section");
    }

    protected override void FirstFrame() => sections = Entities.Query().All<SectionMetadata, RoadSectionData>();

    protected override void EachFrame()
    {
        foreach (var section in sections.ToArray())
        {
            if (!posts.TryGetValue(section, out var shown))
                posts[section] = shown = Add(Entities.Read<RoadSectionData>(section).Position);
            shown.SetActive(Entities.IsEnabled<IsSectionLoaded>(section));
        }
    }

    SceneObject Add(Vector3 position)
    {
        var added = Object.Scene.Create("Section", Object);
        added.Transform.Position = position;
        added.Add<MeshRenderer>(r =>
        {
            r.Mesh = post;
            r.Material = CityMaterials.Plain;
        });
        return added;
    }
}
