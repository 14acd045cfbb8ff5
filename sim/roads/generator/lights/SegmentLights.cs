/*
 * Stands the pedestrian and car light posts beside a piece's nodes and holds the settings lookups
 * that their placing and editing share. TryToAddLights checks the crossroad and then runs the
 * pedestrian pass and the car pass, which both end in CreatePost. CreatePost appends the post to
 * createdLights and its binding to lightBinding, so the same index in both lists means the same
 * post; LightPostEdits finds posts that way. ClearLights empties both lists together and must keep
 * doing so. Node indexes here are positions in createdTrafficNodes, not slots.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Creates the light posts of a piece. Without a template, there are no posts, but cars and pedestrians still obey the lights.
/// </summary>
public static class SegmentLights
{
    /// <summary>Distance from the road's edge to a post for cars, in metres: the gutter and a metre of pavement.</summary>
    const float PostDistance = 1.6f;

    public static void TryToAddLights(this RoadSegmentCreator creator)
    {
        // With too few nodes or no crossroad, the method leaves before anything is cleared.
        if (creator.CreateTrafficNodeCount < creator.Lights.minTrafficNodesCountForAddLight
            || creator.trafficLightCrossroad is not { } crossroad)
            return;
        crossroad.ClearLights(includeCustom: false);
        if (crossroad.TrafficLightHandlers.Count == 0)
            return;
        if (creator.Lights.addPedestrianLights)
            creator.CreatePedestrianLights();
        // Custom pieces, straight ones included, get no car posts here, though they can still get
        // pedestrian posts.
        if (creator.Lights.addTrafficLights && !creator.IsCustom(includeStraight: true))
            creator.CreateTrafficLights();
    }

    /// <summary>Creates two lights for each crosswalk. Each faces the pedestrians who come from the other side of the road.</summary>
    public static void CreatePedestrianLights(this RoadSegmentCreator creator)
    {
        if (creator.roadSegmentCreatorConfig.PedestrianLightTemplate is not { } template)
            return;
        for (var i = 0; i < creator.TrafficNodeCount; i++)
        {
            var node = creator.createdTrafficNodes[i];
            // The crosswalk state is looked up by slot, but the light data by list index. The two
            // differ once a node is removed: with slots 0 and 2 left, the node at index 1 has slot
            // 2.
            var hasCrosswalk = creator.GetCrosswalkEnabledState(node.TempCreatorLocalIndex, relativePedestrianNodes: true);
            if (node.TrafficNodeType != TrafficNodeType.Default || !hasCrosswalk)
                continue;
            float yaw = creator.GetLightData(i).PedestrianAngleOffset;
            CreatePedestrianLight(creator, template, node, i, side: -1, yaw);
            // The half turn sets the pair face to face: an angle offset of 10 gives yaws of 10 and
            // 190.
            CreatePedestrianLight(creator, template, node, i, side: 1, yaw + 180);
        }
    }

    static void CreatePedestrianLight(RoadSegmentCreator creator, Template template, TrafficNode node, int index, int side, float yaw)
    {
        var offset = creator.GetPedestrianLightOffset(index);
        // The side mirrors the whole sum, so a positive X offset moves both posts outwards: a
        // width of 6 and an offset of 0.5 give -6.5 and 6.5. MoveLight multiplies by the side
        // again to undo this.
        offset.X = (offset.X + node.CalculatedRouteWidth) * side;
        var post = CreatePost(creator, template, new(index, side, LightType.Pedestrian), offset, yaw);
        // Side -1 belongs to crosswalk end 0 and side 1 to end 1. If that end has no handler, the
        // post still stands but is not assigned to it.
        var end = node.GetCrosswalkNode(side == -1 ? 0 : 1);
        if (end?.RelatedTrafficLightHandler is not null)
            post.AssignRoadObject(end);
    }

    /// <summary>Places the posts beyond the kerb. Posts on the right stand beside the lanes that lead into the piece.</summary>
    public static void CreateTrafficLights(this RoadSegmentCreator creator)
    {
        for (var i = 0; i < creator.TrafficNodeCount; i++)
        {
            var node = creator.createdTrafficNodes[i];
            var light = creator.GetLightData(i);
            if (node.TrafficNodeType != TrafficNodeType.Default || !light.Enabled)
                continue;
            if (creator.roadSegmentCreatorConfig.LightTemplates.GetValueOrDefault(light.SelectedLightTemplateType) is not { } template)
                continue;
            light.Init();
            for (var local = 0; local < light.LocalLightCount; local++)
            {
                // With RightLeft, light 0 stands on the left and light 1 on the right. For Right,
                // each light gets side -1; for other locations, side 1.
                var isRight = light.LightLocation == LightLocation.Right || light.LightLocation == LightLocation.RightLeft && local == 1;
                var side = isRight ? -1 : 1;
                var offset = creator.GetLightOffset(i);
                // A width of 6 without an offset puts the post at 7.6 on the left or -7.6 on the
                // right.
                offset.X = (offset.X + node.CalculatedRouteWidth + PostDistance) * side;
                var yaw = light.AngleOffsets[local] + (light.FlipAngleOffsets[local] ? 180 : 0);
                CreatePost(creator, template, new(i, side, LightType.Traffic), offset, yaw).AssignRoadObject(node);
            }
        }
    }

    /// <summary>
    /// The offset is in the node's own axes and is turned into the world by the node's rotation;
    /// the yaw is added on top of that rotation. A template without a TrafficLightObject throws.
    /// </summary>
    static TrafficLightObject CreatePost(
        RoadSegmentCreator creator,
        Template template,
        LightObjectBindingData binding,
        Vector3 offset,
        float yaw)
    {
        var parent = binding.LightType == LightType.Pedestrian ? creator.PedestrianLights : creator.TrafficLights;
        var post = creator.Object.Scene.Create(template, parent.Object).Get<TrafficLightObject>()
            ?? throw new InvalidOperationException($"The template '{template.Name}' has no TrafficLightObject");
        var node = creator.createdTrafficNodes[binding.Index].Transform;
        var rotation = node.Rotation;
        post.Transform.Place(node.Position + Vector3.Transform(offset, rotation), rotation * Rotations.Yaw(yaw));
        creator.createdLights.Add(post);
        creator.lightBinding.Add(binding);
        return post;
    }

    /// <summary>
    /// The handlers are unbound first, while createdLights still names the posts.
    /// </summary>
    public static void ClearLights(this RoadSegmentCreator creator)
    {
        foreach (var post in creator.createdLights)
            if (creator.trafficLightCrossroad is { } crossroad)
                post.UnbindHandler(crossroad);
        creator.createdLights.Clear();
        creator.lightBinding.Clear();
        creator.TrafficLights.ClearChilds();
        creator.PedestrianLights.ClearChilds();
    }

    // ---- settings of single nodes, by their index in the list ----

    /// <summary>-1 stands for the common settings of all nodes.</summary>
    public static LightObjectData GetLightSettings(this RoadSegmentCreator creator, int lightIndex) =>
        lightIndex == -1 ? creator.Lights.commonLightObjectData : creator.GetLightData(lightIndex);

    /// <summary>
    /// The index must be that of an existing node; -1 is only understood by GetLightSettings. When
    /// the array's length differs from the node count, each node gets fresh settings, so values
    /// read before a node was added or removed are not carried over.
    /// </summary>
    public static LightObjectData GetLightData(this RoadSegmentCreator creator, int lightIndex)
    {
        var lights = creator.Lights;
        if (lights.lightObjectDatas.Length != creator.TrafficNodeCount)
            lights.lightObjectDatas = [.. creator.createdTrafficNodes.Select(_ => new LightObjectData())];
        return lights.lightObjectDatas[lightIndex];
    }

    /// <summary>
    /// The common offset and the node's own add up: 1 and 0.5 along X give 1.5.
    /// </summary>
    public static Vector3 GetLightOffset(this RoadSegmentCreator creator, int lightIndex) =>
        creator.Lights.commonLightObjectData.TrafficLightOffset + creator.GetLightData(lightIndex).TrafficLightOffset;

    public static Vector3 GetPedestrianLightOffset(this RoadSegmentCreator creator, int lightIndex) =>
        creator.Lights.commonLightObjectData.PedestrianLightOffset + creator.GetLightData(lightIndex).PedestrianLightOffset;
}
