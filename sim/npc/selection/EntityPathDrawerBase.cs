namespace Streethaul.Sim.Npc;

/// <summary>Draws the route of an agent.</summary>
public abstract class EntityPathDrawerBase : SceneComponent
{
    public void Initialize(IReadOnlyList<Vector3> points)
    {
        Clear();
        InitializeInternal(points.Count);
        for (var i = 0; i < points.Count; i++)
            SetPosition(i, points[i]);
        SwitchActiveState(true);
    }

    public abstract void SwitchActiveState(bool isActive);
    public abstract void SetColor(Color color);
    protected abstract void InitializeInternal(int count);
    protected abstract void SetPosition(int index, Vector3 position);
    protected abstract void Clear();
}

public sealed class EntityPathLineDrawer : EntityPathDrawerBase
{
    public LineRenderer lineRenderer = null!;
    public Color color = new(0, 1, 0);

    /// <summary>Height of the line above the route, in metres.</summary>
    public float yOffset = 1;

    protected override void Wake() => SetColor(color);

    public override void SwitchActiveState(bool isActive)
    {
        if (isActive)
            lineRenderer.Rebuild();
        Object.SetActive(isActive);
    }

    public override void SetColor(Color color)
    {
        lineRenderer.Color = color;
        lineRenderer.Rebuild();
    }

    protected override void InitializeInternal(int count)
    {
        lineRenderer.Points = new Vector3[count];
        lineRenderer.Color = color;
    }

    protected override void SetPosition(int index, Vector3 position) =>
        lineRenderer.Points[index] = Transform.ToLocal(position + new Vector3(0, yOffset, 0));

    protected override void Clear() { }
}
