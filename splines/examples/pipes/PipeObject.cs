namespace Streethaul.Splines.Examples;

/// <summary>One kind of thing that is laid along every pipeline.</summary>
public sealed class PipeObject
{
    public required Template template;

    /// <summary>Metres to the right and up; z is left free at the start.</summary>
    public Vector3 offset;

    /// <summary>Bent with the pipeline, not only carried on it.</summary>
    public bool deform = true;
    public PopulationFillMode fillMode;

    Bounds bounds;
    bool boundsSet;

    /// <summary>Of the template's mesh.</summary>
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
