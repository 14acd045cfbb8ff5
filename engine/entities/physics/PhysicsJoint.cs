using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>
/// Connects the entity's body to that of another entity, like a <see cref="BallJoint"/> between scene objects. It
/// works while both bodies are simulated.
/// </summary>
public struct PhysicsJoint
{
    public Entity ConnectedEntity;
    public Vector3 Anchor, ConnectedAnchor;
    public float YawLimit, PitchLimit, RollLimit; // degrees

    internal readonly BallJoint Build(SceneObject carrier, Body other)
    {
        var self = this;
        return carrier.Add<BallJoint>(joint =>
        {
            joint.Anchor = self.Anchor;
            joint.ConnectedAnchor = self.ConnectedAnchor;
            joint.YawLimit = self.YawLimit;
            joint.PitchLimit = self.PitchLimit;
            joint.RollLimit = self.RollLimit;
            joint.ConnectedBody = other;
        });
    }
}

sealed class BallJointBaker : Baker<BallJoint>
{
    protected override void Bake(BallJoint authored)
    {
        if (authored.ConnectedBody is not { } other)
            return;
        AddComponent(GetEntity(), new PhysicsJoint
        {
            ConnectedEntity = GetEntity(other),
            Anchor = authored.Anchor,
            ConnectedAnchor = authored.ConnectedAnchor,
            YawLimit = authored.YawLimit,
            PitchLimit = authored.PitchLimit,
            RollLimit = authored.RollLimit,
        });
    }
}
