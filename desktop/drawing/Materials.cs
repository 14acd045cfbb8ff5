/*
 * Turns a material into a program that is ready for drawing. Use looks up the program by shader,
 * compiles it if it is missing, then sets the material's values and binds its picture. Programs
 * with and without shadows are cached apart, and only the first kind depends on the quality.
 * Prepare must therefore run before the first Use with shadows.
 */
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Finds the program for each shader, and passes a material's values to it.</summary>
sealed class Materials
{
    sealed class Prepared
    {
        /// <summary>
        /// Differs from every version from 0 up, so a new entry is filled on its first use.
        /// </summary>
        public int Version = -1;
        public MaterialLook Look;
    }

    readonly GL gl;
    readonly TextureStore textures;
    /// <summary>
    /// The table holds its keys weakly, so an entry here doesn't keep an unused material alive.
    /// </summary>
    readonly ConditionalWeakTable<Material, Prepared> prepared = [];
    readonly Dictionary<Shader, ObjectProgram> shaded = [], plain = [];
    DrawingQuality? quality;

    public Materials(GL gl, TextureStore textures)
    {
        this.gl = gl;
        this.textures = textures;
    }

    /// <summary>
    /// Applies a quality level. Programs depend on it, because they contain the number of shadow maps, and how often they read one for a
    /// pixel.
    /// </summary>
    public void Prepare(DrawingQuality wanted)
    {
        if (quality == wanted)
            return;
        quality = wanted;
        // Programs in the other cache contain no shadow settings and stay valid. Cleared ones are
        // made again when they are next used.
        shaded.Clear();
    }

    public ObjectProgram Use(Material material, bool withShadows)
    {
        var programs = withShadows ? shaded : plain;
        if (!programs.TryGetValue(material.Shader, out var program))
            programs[material.Shader] = program = Make(material.Shader, withShadows);
        // OpenGL sets uniforms on the program in use, so this has to come before the material's
        // values.
        program.Use();
        program.SetMaterial(LookOf(material));
        BindPicture(material);
        return program;
    }

    public void BindPicture(Material material) => textures.Bind(TextureUnitOf.picture, LookOf(material).Picture);

    /// <summary>
    /// Works out the values again only if the material's version has changed, so whoever changes a
    /// material must also change its version. That makes the second call within Use cheap.
    /// </summary>
    MaterialLook LookOf(Material material)
    {
        var ready = prepared.GetValue(material, static _ => new Prepared());
        if (ready.Version != material.Version)
        {
            ready.Look = MaterialLook.Of(material);
            ready.Version = material.Version;
        }
        return ready.Look;
    }

    /// <summary>
    /// Several shaders share one source file and differ only in the definitions passed with it.
    /// "Wreck" with shadows, for instance, is lit.glsl with both shadow numbers, PIERCED and BURNT.
    /// A new shader needs a case here under its exact name.
    /// </summary>
    ObjectProgram Make(Shader shader, bool withShadows)
    {
        var q = quality!;
        string[] shadow = withShadows ? [$"SHADOW_MAPS {q.ShadowMaps}", $"SHADOW_TAPS {q.ShadowTaps}"] : ["NO_SHADOW"];
        return shader.Name switch
        {
            "Lit" => new ObjectProgram(gl, "lit.glsl", shadow),
            "SeeThrough" => new ObjectProgram(gl, "lit.glsl", [.. shadow, "PIERCED"]),
            "Wreck" => new ObjectProgram(gl, "lit.glsl", [.. shadow, "PIERCED", "BURNT"]),
            "Paint" => new ObjectProgram(gl, "lit.glsl", [.. shadow, "PAINT"]),
            "Figure" => new ObjectProgram(gl, "lit.glsl", [.. shadow, "SKINNED"]),
            "Facade" => new ObjectProgram(gl, "facade.glsl", shadow),
            "Hall" => new ObjectProgram(gl, "facade.glsl", [.. shadow, "HALL"]),
            "Area" => new ObjectProgram(gl, "area.glsl", shadow),
            "Water" => new ObjectProgram(gl, "area.glsl", [.. shadow, "WATER"]),
            "Street" => new ObjectProgram(gl, "street.glsl", shadow),
            "Barrier" => new ObjectProgram(gl, "barrier.glsl"),
            "Halo" => new ObjectProgram(gl, "halo.glsl"),
            "Unlit" => new ObjectProgram(gl, "unlit.glsl"),
            "Route" => new ObjectProgram(gl, "unlit.glsl", "ROUTE"),
            "LightPool" or "Beam" => new ObjectProgram(gl, "unlit.glsl", "LIGHT_POOL"),
            "WetGlass" => new ObjectProgram(gl, "glass.glsl"),
            "Text" => new ObjectProgram(gl, "unlit.glsl", "TEXT"),
            _ => Unknown(shader),
        };
    }

    /// <summary>
    /// Use caches this substitute like any other program, so an unknown name doesn't compile one
    /// for each draw.
    /// </summary>
    ObjectProgram Unknown(Shader shader)
    {
        Log.WarnOnce($"No shader is called '{shader.Name}': its objects are drawn without effects.");
        return new ObjectProgram(gl, "unlit.glsl");
    }
}
