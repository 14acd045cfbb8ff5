namespace Streethaul.Splines.Examples;

/// <summary>A template of which copies are placed along every pipeline.</summary>
public sealed class PipeObject
{
    public required Template template;

    /// <summary>Offset in metres: x to the right, y upwards. z is the length at the pipeline's start that is left free.</summary>
    public Vector3 offset;

    /// <summary>If true, the copies are bent along the pipeline. Otherwise they keep their shape.</summary>
    public bool deform = true;
    public PopulationFillMode fillMode;

    Bounds bounds;
    bool boundsSet;

    /// <summary>The box around the template's mesh.</summary>
    public Bounds GetBounds(Scene scene)
    {
        if (!boundsSet)
        {
            bounds = new Population(scene, template, deform).TemplateBounds;
            boundsSet = true;
        }
        return bounds;
    }
}
