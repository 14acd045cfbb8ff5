namespace Streethaul.Driving;

/// <summary>Changes a picture of its object's material, for all that share it.</summary>
public sealed class SetMaterialTexture : SceneComponent
{
    public string _texturePropertyName = "_MainTex";

    public void SetTexture(Texture texture) => Get<MeshRenderer>()?.Material?.SetTexture(_texturePropertyName, texture);
}
