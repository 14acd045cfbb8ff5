namespace Streethaul.Sim.Npc;

/// <summary>Draws a mark for one selected agent.</summary>
public abstract class BoundingRendererBase : SceneComponent
{
    public Entity Entity { get; private set; }

    public virtual void Tick(Vector3 pos, Quaternion rot) => UpdatePosInternal(pos, rot);
    public abstract void SwitchActiveState(bool isActive);

    public virtual void SelectEntity(Entity entity)
    {
        Entity = entity;
        InitInternal(entity);
        SwitchActiveState(true);
    }

    public virtual void UnselectEntity(Entity entity) => SwitchActiveState(false);
    public abstract void SetColor(Color color);
    public abstract void ResetColor();
    protected abstract void UpdatePosInternal(Vector3 pos, Quaternion rot);
    protected virtual void InitInternal(Entity entity) { }
    public void DestroyBounds() => SwitchActiveState(false);
}
