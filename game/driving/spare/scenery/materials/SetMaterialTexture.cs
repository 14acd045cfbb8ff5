namespace Streethaul.Driving;

/// <summary>Changes a texture of its object's material, and so of all objects that share the material.</summary>
public sealed class SetMaterialTexture : SceneComponent
{
    public string _texturePropertyName = "_MainTex";

    public void SetTexture(Texture texture) => Get<MeshRenderer>()?.Material?.SetTexture(_texturePropertyName, texture);
}
