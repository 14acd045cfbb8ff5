using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Hybrid;

/// <summary>Lets the player choose among things that have a place, by buttons above them.</summary>
public abstract class WorldEntitySelectorService : EntitySceneSelectorServiceBase<WorldInteractView>
{
    const string Label = "Select";

    protected override void InitWorldButton(WorldInteractView button, Entity entity, Vector3 position, Action onClick, string text) =>
        button.SetWorldButton(position, onClick, text);

    protected override void InitButton(WorldInteractView button, SceneEntityData data) => button.SetWorldButton(data.Position, data.OnClick, Label);
    protected override void UpdateButtonPosition(WorldInteractView button, SceneEntityData data) => button.SetPosition(data.Position);
}

public sealed class TrafficNodeEntitySelectorService : WorldEntitySelectorService
{
    protected override Query GetSceneEntityQuery() => Entities.Query().All<TrafficNodeSettingsComponent, LocalTransform>();
}

public sealed class PedestrianNodeEntitySelectorService : WorldEntitySelectorService
{
    protected override Query GetSceneEntityQuery() => Entities.Query().All<NodeSettingsComponent, LocalTransform>();
}
