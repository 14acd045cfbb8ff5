using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>
/// Creates people as scene objects with bones. Unlike the people of the crowd, they can carry objects, and a game can control them.
/// </summary>
static class PersonObjects
{
    /// <summary>All skins, in the same order as those of the crowd.</summary>
    public static PedestrianSkinFactoryData Skins { get; } = MakeSkins();

    /// <summary>Returns a template of a person with this skin who stands still.</summary>
    public static Template Of(int skin) => new(People.Figures[skin].Name, o =>
    {
        o.Layer = Layers.People;
        var figure = People.Figures[skin];
        var bones = BoneObjects.Add(o, figure.Skeleton);
        o.Add<SkinRenderer>(r => r.Show(figure, bones));
        o.Add<Animator>(a =>
        {
            a.Control(PeopleAnimatorController.Controller, figure, bones);
            a.ResetsWhenInactive = true;
        });
        o.Add<PedestrianEntityRef>();
        o.Add<PedestrianInteractable>();
    });

    static PedestrianSkinFactoryData MakeSkins()
    {
        var skins = new PedestrianSkinFactoryData();
        for (var skin = 0; skin < People.Figures.Count; skin++)
            skins.RagdollTemplateDictionary[People.Figures[skin].Name] = new PedestrianData(Of(skin), PersonRagdoll.Of(skin));
        return skins;
    }
}
