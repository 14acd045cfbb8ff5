using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// The body of one of the city's people for bullets that are scene objects: these find only what has a collider. Nothing else meets it.
/// </summary>
static class PasserBy
{
    public static readonly Template Body = new("Passer-by", static o =>
    {
        o.Layer = Layers.Crowd;
        o.Add<CapsuleCollider>(ArmedPerson.SetShape);
        o.Add<Body>(static b => b.IsKinematic = true);
        o.Add<PedestrianEntityRef>();
        o.Add<PedestrianEntityHealthBehaviour>();
        o.Add<FactionMember>(static m => m.FactionType = FactionType.City);
    });
}
