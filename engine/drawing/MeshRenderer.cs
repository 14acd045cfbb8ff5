namespace Streethaul.Engine;

/// <summary>Shows a mesh at its object's placement.</summary>
public class MeshRenderer : Component
{
    public Mesh? Mesh;
    public Material? Material;

    /// <summary>Values for this object alone; null leaves the material's.</summary>
    public PropertyBlock? Properties;
    public bool IsVisible = true;
    public bool CastsShadow = true;
    public bool ReceivesShadow = true;

    /// <summary>Higher is drawn later, above the rest.</summary>
    public int SortingOrder;
}
