namespace Streethaul.Sim.Npc;

/// <summary>Draws a closed line round an agent, a little above the ground.</summary>
public abstract class BoundingLineRenderer : BoundingRendererBase
{
    public LineRenderer lineRenderer = null!;
    public Color color = new(0, 1, 0);

    public float lineWidth = 0.2f, yOffset = 0.2f; // metres

    protected override void Wake()
    {
        lineRenderer.IsClosed = true;
        lineRenderer.Width = lineWidth;
        ResetColor();
    }

    public override void SwitchActiveState(bool isActive) => Object.SetActive(isActive);
    public override void ResetColor() => SetColor(color);

    public override void SetColor(Color color)
    {
        lineRenderer.Color = color;
        lineRenderer.Rebuild();
    }

    protected void SetPoints(Vector3[] points)
    {
        lineRenderer.Points = points;
        lineRenderer.Rebuild();
    }

    protected override void UpdatePosInternal(Vector3 pos, Quaternion rot) => Transform.Place(pos + new Vector3(0, yOffset, 0), rot);
}
