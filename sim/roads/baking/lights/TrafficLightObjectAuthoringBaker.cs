/*
 * Bakes a light post and links it to the light groups it displays. For each index, Bake looks up
 * the group once and bakes each existing frame with it; the frame's entity goes into the post's
 * buffer and refers to its lamps and its group. Missing links are reported and stored as
 * Entity.Null. TrafficLightObjectBakingSystem later resolves the group references, which point to
 * authored lights until then.
 */
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Roads;

/// <summary>Turns a light post into entities: the post, its frames, and their lamps, which are off at first.</summary>
public sealed class TrafficLightObjectAuthoringBaker : Baker<TrafficLightObjectAuthoring>
{
    protected override void Bake(TrafficLightObjectAuthoring authored)
    {
        var post = GetEntity();
        AddComponent<LightPropTag>(post);
        // Added before the early return, so a post without lights has an empty buffer rather than
        // none.
        AddBuffer<LightFrameEntityHolderElement>(post);
        if (authored.TrafficLightObject is not { } lights)
            return;
        foreach (var (index, data) in lights.TrafficLightFrames)
        {
            // Looked up even if the index has no frames, so a missing group is reported in that
            // case too.
            var group = FindGroup(authored, lights, index);
            if (data.TrafficLightFrames.Count == 0)
                BakingReport.Info($"{GetHeader(authored)} index {index} has 0 assigned light frames");
            foreach (var frame in data.TrafficLightFrames)
                if (frame.Exists())
                    Bake(post, frame, group);
        }
    }

    void Bake(Entity post, TrafficLightFrameBase frame, Entity group)
    {
        var entity = GetEntity(frame);
        Entities.Buffer<LightFrameEntityHolderElement>(post).Add(new LightFrameEntityHolderElement { FrameEntity = entity });
        // Another kind of frame gives null here. Its three lamps then become Entity.Null, but the
        // frame is still added to the post.
        var lamps = frame as TrafficLightFrame;
        AddComponent(entity, new LightFrameData
        {
            IndexPosition = frame.GetIndexPosition(),
            RedEntity = BakeLamp(lamps?.RedLight),
            YellowEntity = BakeLamp(lamps?.YellowLight),
            GreenEntity = BakeLamp(lamps?.GreenLight),
        });
        AddComponent(entity, new LightFrameHandlerEntityComponent { RelatedEntityHandler = group });
        AddComponent(entity, new LightFrameHandlerStateComponent { CurrentLightState = LightState.RedYellow });
        // Added now but disabled, so that a later update only has to enable it and needn't change
        // the entity's set of components.
        AddComponent<LightHandlerStateUpdateTag>(entity);
        SetComponentEnabled<LightHandlerStateUpdateTag>(entity, false);
    }

    Entity BakeLamp(SceneObject? lamp)
    {
        if (!lamp.Exists())
            return Entity.Null;
        // Only the first renderer in the lamp or its children counts, even an inactive one. If
        // there is none, or it lacks a mesh or material, the lamp's own entity is returned without
        // a MeshInstance.
        if (lamp.GetInChildren<MeshRenderer>(includeInactive: true).FirstOrDefault()
            is not { Mesh: { } mesh, Material: { } material } glass)
            return GetEntity(lamp);
        var entity = GetEntity(glass); // may belong to a child of the lamp
        AddComponent(entity, new MeshInstance { Mesh = mesh, Material = material, Layer = glass.Object.Layer });
        // A lamp is dark while its MeshInstance is disabled.
        SetComponentEnabled<MeshInstance>(entity, false);
        return entity;
    }

    /// <summary>The light group whose state the frames show, or none.</summary>
    Entity FindGroup(TrafficLightObjectAuthoring authored, TrafficLightObject lights, int index)
    {
        // The hint to reconnect is added only if the post has a ConnectedId other than 0, so that
        // there is a connection to restore.
        if (lights.TrafficLightCrossroad is not { } crossroad)
        {
            var hint = lights.ConnectedId == 0 ? "" : " Open GlobalTrafficLightSettings and press \"Reconnect Lights\".";
            BakingReport.Info($"{GetHeader(authored)} doens't have link to 'TrafficLightCrossroad'.{hint}");
            return Entity.Null;
        }
        // The index of the frames has to match a light of the junction. Otherwise they are baked
        // without a group.
        if (crossroad.GetTrafficLightHandler(index) is { } group)
            return GetEntity(group, TransformUse.None);
        BakingReport.Info(
            $"{GetHeader(authored)} <b>TrafficLightHandler</b> not found. Make sure that <b>TrafficLight</b> has correct <>LightIndex</b> "
            + $"(current <b>{index}</b>) & <b>TrafficLightHandler</b> is assigned to <b>TrafficLightCrossroad</b>.");
        return Entity.Null;
    }

    static string GetHeader(TrafficLightObjectAuthoring post) => $"TrafficLight '{post.Object.Name}' {BakingReport.IdOf(post)}";
}
