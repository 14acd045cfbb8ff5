using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// The collider of a pedestrian of the city. Bullets that are scene objects need it to hit a pedestrian. It collides with nothing else.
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
