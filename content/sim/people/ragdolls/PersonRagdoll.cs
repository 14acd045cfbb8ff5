using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>The ragdoll that takes the place of a person who was knocked down, until the person has got up again.</summary>
static class PersonRagdoll
{
    public static Template Of(int skin) => new($"{People.Figures[skin].Name} fallen", o =>
    {
        o.Layer = Layers.Ragdolls;
        var figure = People.Figures[skin];
        var bones = BoneObjects.Add(o, figure.Skeleton);
        PersonLimbs.Add(bones, PersonLooks.All[skin].Build);
        o.Add<SkinRenderer>(r => r.Show(figure, bones));
        o.Add<Animator>(a =>
        {
            a.Control(PeopleAnimatorController.Controller, figure, bones);
            a.ResetsWhenInactive = true;
        });
        o.Add<PedestrianRagdoll>();
        CostsOnce.Add(o);
        o.Add<FallsInFront>();
        o.Add<FallsOffVehicles>();
    });
}
