namespace Streethaul.Engine;

/// <summary>Keeps its object rotated towards another one.</summary>
public sealed class LookAt : SceneComponent
{
    public Transform? target;

    protected internal override void LateFrame()
    {
        if (target is not null)
            Transform.LookAt(target.Position);
    }

    public void Toggle() => Enabled = !Enabled;
}
