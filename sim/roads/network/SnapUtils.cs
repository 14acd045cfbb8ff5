namespace Streethaul.Sim.Roads;

/// <summary>Places objects on the ground below them.</summary>
public static class SnapUtils
{
    internal const float Unlimited = 10_000; // metres

    /// <summary>
    /// Changes nothing where there is no ground. If there is a custom object, only that one counts as ground, even if others lie above
    /// it. Ground that was created or moved in the same frame counts only after <see cref="PhysicsWorld.Sync"/>.
    /// </summary>
    public static void SnapToSurface(Transform sourceTransform, int snapLayerMask, float surfaceOffset = 0, bool includeRotation = false,
        SceneObject? customSnapObject = null, float snapRaycastStartHeight = 100)
    {
        var from = sourceTransform.Position + Vector3.UnitY * snapRaycastStartHeight;
        var physics = PhysicsWorld.Of(sourceTransform.Object.Scene.Host);
        if (FindSurface(physics, from, snapLayerMask, customSnapObject) is not { } hit)
            return;
        var target = hit.Point + Vector3.UnitY * surfaceOffset;
        if (target == sourceTransform.Position)
            return;
        if (includeRotation)
            sourceTransform.Rotation = MathUtilMethods.LookRotationSafe(Vector3.Cross(sourceTransform.Right, hit.Normal));
        sourceTransform.Position = target;
    }

    static RayHit? FindSurface(PhysicsWorld physics, Vector3 from, int layerMask, SceneObject? customSnapObject)
    {
        return physics.Raycast(from, -Vector3.UnitY, Unlimited, out var hit, IsGround) ? hit : null;

        bool IsGround(Collider collider) =>
            (layerMask & Layers.Mask(collider.Object.Layer)) != 0
            && (customSnapObject is null || collider.Object == customSnapObject || customSnapObject.IsChild(collider.Object));
    }
}
