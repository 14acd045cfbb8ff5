namespace Streethaul.Sim.Roads;

/// <summary>Changes the positions and directions of light posts. The posts move when they are created again.</summary>
public static class LightPostEdits
{
    /// <summary>Null if the piece has no such post.</summary>
    public static TrafficLightObject? GetLight(this RoadSegmentCreator creator, LightObjectBindingData binding) =>
        creator.createdLights.ElementAtOrDefault(creator.lightBinding.IndexOf(binding));

    /// <summary>
    /// Moves a post to a position on the ground, or to the grid point next to it. If no node is selected, the posts of all nodes move as
    /// far.
    /// </summary>
    public static void MoveLight(this RoadSegmentCreator creator, LightObjectBindingData binding, Vector3 position)
    {
        if (creator.GetLight(binding) is not { } post)
            return;
        var lights = creator.Lights;
        if (lights.lightSnapPosition)
            position = SegmentSnapping.SnapPosition(position, lights.lightAddHalfOffset, lights.lightSnapCustomSize);
        var toNode = Quaternion.Inverse(creator.createdTrafficNodes[binding.Index].Transform.Rotation);
        var offset = Vector3.Transform((position - post.Transform.Position).OnGround(), toNode);
        offset.X *= binding.Side;
        creator.AddLightOffset(offset, binding.LightType);
    }

    /// <summary>Turns a post towards a point. If no node is selected, the posts of all nodes turn by the same angle.</summary>
    public static void TurnLight(this RoadSegmentCreator creator, LightObjectBindingData binding, Vector3 towards)
    {
        if (creator.GetLight(binding) is not { } post)
            return;
        var lights = creator.Lights;
        var yaw = YawOf(towards - post.Transform.Position) - YawOf(post.Transform.Forward);
        if (lights.lightAutoRoundRotation)
            yaw = MathF.Round(yaw / lights.lightRoundAngle) * lights.lightRoundAngle;
        var selected = lights.selectedLightNodeIndex;
        for (var i = 0; i < creator.TrafficNodeCount; i++)
        {
            lights.selectedLightNodeIndex = i;
            if (selected == -1 || selected == i)
                creator.AddLightRotation(yaw, binding.LightType);
        }
        lights.selectedLightNodeIndex = selected;

        static float YawOf(Vector3 direction) => Rotations.Degrees(MathF.Atan2(direction.X, direction.Z));
    }

    public static void AddLightOffset(this RoadSegmentCreator creator, Vector3 offset, LightType lightType)
    {
        var data = creator.GetLightSettings(creator.Lights.selectedLightNodeIndex);
        if (lightType == LightType.Pedestrian)
            data.PedestrianLightOffset += offset;
        if (lightType == LightType.Traffic)
            data.TrafficLightOffset += offset;
    }

    /// <summary>Turns the posts by this angle, in degrees.</summary>
    public static void AddLightRotation(this RoadSegmentCreator creator, float yaw, LightType lightType)
    {
        var data = creator.GetLightSettings(creator.Lights.selectedLightNodeIndex);
        data.Init();
        if (lightType == LightType.Pedestrian)
            data.PedestrianAngleOffset = (int)MathF.Round(ClampAngle(data.PedestrianAngleOffset + MathF.Round(yaw)));
        if (lightType == LightType.Traffic)
            for (var i = 0; i < data.AngleOffsets.Count; i++)
                data.AngleOffsets[i] = ClampAngle(data.AngleOffsets[i] + yaw);
    }

    /// <summary>Corrects an angle by one full turn at most.</summary>
    public static float ClampAngle(float angle)
    {
        if (angle > 360)
            angle -= 360;
        if (angle < 0)
            angle += 360;
        return MathF.Round(angle, 1);
    }
}
