/*
 * Wraps one shader program for meshes and reduces a material to the few uniforms that it takes.
 * Use looks up the locations the first time, and SetFirstRow and SetMaterial write to whichever
 * program is current, so Use has to come before them. MaterialLook.Of chooses the values by the
 * name of the material's shader, and the same four numbers carry different properties from one
 * shader to the next.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>A shader program that draws meshes, with the locations of the values that change between draw calls.</summary>
sealed class ObjectProgram(GL gl, string file, params string[] defines)
{
    readonly ShaderProgram program = new(gl, file, defines);
    /// <summary>
    /// -2 means that the locations haven't been looked up yet. OpenGL answers -1 for a uniform that
    /// a program lacks, so -1 couldn't serve as this mark.
    /// </summary>
    int firstRow = -2, depthBias, tint, values;

    public void Use()
    {
        program.Use();
        if (firstRow != -2)
            return;
        firstRow = program.Location("firstRow");
        depthBias = program.Location("depthBias");
        tint = program.Location("tint");
        values = program.Location("values");
    }

    /// <summary>Sets the first row of the instances to draw. With -1, the shader finds the object by its mesh.</summary>
    public void SetFirstRow(int row) => gl.Uniform1(firstRow, row);

    /// <summary>
    /// Leaves look.Picture to the caller, which has to bind it. OpenGL ignores a write to location
    /// -1, so a shader without one of these uniforms needs no case of its own.
    /// </summary>
    public void SetMaterial(in MaterialLook look)
    {
        gl.Uniform1(depthBias, look.DepthBias);
        gl.Uniform4(tint, look.Tint.X, look.Tint.Y, look.Tint.Z, look.Tint.W);
        gl.Uniform4(values, look.Values.X, look.Values.Y, look.Values.Z, look.Values.W);
    }
}

/// <summary>A material's values in the form that shaders need.</summary>
readonly record struct MaterialLook(Vector4 Tint, Vector4 Values, float DepthBias, Texture? Picture)
{
    static readonly PropertyId color = "_Color", baseColor = "_BaseColor", customColor = "_CustomColor", borderColor = "_BorderColor",
        metallic = "_Metallic", smoothness = "_Smoothness", wear = "_Wear", wearBlend = "_WearMaskBlend", wearMask = "_WearMask",
        glow = "_Glow", kind = "_Kind", cityTint = "_CityTint", fade = "_fade", softness = "_fade_softness",
        softPatches = "_Softness", strength = "_Strength",
        speed = "_Speed", mainTexture = "_MainTex", sunken = "_Sunken", poses = "_AnimTex";

    public static MaterialLook Of(Material m) => m.Shader.Name switch
    {
        "Paint" => new(
            TintOf(m, Vector4.One),
            new Vector4(m.GetFloat(metallic), m.GetFloat(smoothness, 0.5f), m.GetFloat(wear), m.GetFloat(wearBlend, 1)),
            m.DepthBias,
            m.GetTexture(wearMask)),
        "Figure" => new(TintOf(m, Vector4.One), Vector4.Zero, m.DepthBias, m.GetTexture(poses)),
        "Facade" => new(TintOf(m, Vector4.Zero), m.GetVector(cityTint) with { W = m.GetFloat(kind, 1) }, m.DepthBias, null),
        "Hall" => new(TintOf(m, Vector4.Zero), Vector4.Zero, m.DepthBias, null),
        "Area" => new(TintOf(m, Vector4.One), m.GetVector(borderColor) with { W = m.GetFloat(softPatches) }, m.DepthBias, null),
        "Water" => new(TintOf(m, Vector4.One), m.GetVector(borderColor) with { W = m.GetFloat(sunken) }, m.DepthBias, null),
        "Route" => new(TintOf(m, Vector4.One), new Vector4(m.GetFloat(fade), m.GetFloat(softness, 50), 0, 0), m.DepthBias, null),
        "WetGlass" => new(Vector4.One, new Vector4(m.GetFloat(strength), m.GetFloat(speed), 0, 0), m.DepthBias, null),
        _ => new(TintOf(m, Vector4.One), new Vector4(0, 0, m.GetFloat(glow, -1), 0), m.DepthBias, m.GetTexture(mainTexture)),
    };

    /// <summary>
    /// The first colour that the material has wins, so with both _BaseColor and _Color the result
    /// is _BaseColor. With none of the three it is the caller's value: zero for Facade and Hall,
    /// one for the others that call this.
    /// </summary>
    static Vector4 TintOf(Material m, Vector4 otherwise) =>
        m.Has(customColor) ? m.GetVector(customColor)
        : m.Has(baseColor) ? m.GetVector(baseColor)
        : m.Has(color) ? m.GetVector(color)
        : otherwise;
}
