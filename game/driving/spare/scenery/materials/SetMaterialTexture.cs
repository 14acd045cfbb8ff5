namespace Streethaul.Driving;

/// <summary>Changes a texture of its object's material, and so of all objects that share the material.</summary>
public sealed class SetMaterialTexture : SceneComponent
{
    public string _texturePropertyName = "_MainTex";

    public void SetTexture(Texture texture)
    {
        try
        {
            var material = Get<MeshRenderer>()?.Material ?? throw new InvalidOperationException($"'{Object.Name}' has no material.");
            material.SetTexture(_texturePropertyName, texture);
        }
        catch (Exception e)
        {
            Log.Error($"{nameof(SetMaterialTexture)}: {e.Message}");
            throw;
        }
    }
}
