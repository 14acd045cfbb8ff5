using System.Numerics;
using System.Text;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// One program of the graphics card. Its source is a .glsl file, in which the lines "#vertex" and "#fragment" begin the code for these two
/// stages. "#include name" inserts another file.
/// </summary>
sealed class ShaderProgram
{
    readonly GL gl;
    readonly uint id;
    readonly Dictionary<string, int> locations = [];

    public ShaderProgram(GL gl, string file, params string[] defines)
    {
        this.gl = gl;
        id = gl.CreateProgram();
        var source = Read(file);
        var vertex = source.IndexOf("#vertex", StringComparison.Ordinal);
        var fragment = source.IndexOf("#fragment", StringComparison.Ordinal);
        var head = new StringBuilder("#version 330 core\n");
        foreach (var define in defines)
            head.Append("#define ").Append(define).Append('\n');
        head.Append(source, 0, vertex);
        Attach(ShaderType.VertexShader, file, $"{head}#define VERTEX\n{source[(vertex + 7)..fragment]}");
        Attach(ShaderType.FragmentShader, file, $"{head}#define FRAGMENT\n{source[(fragment + 9)..]}");
        gl.LinkProgram(id);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"{file}: {gl.GetProgramInfoLog(id)}");
        Use();
        BindLocations();
    }

    static string Read(string file)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(file) ?? throw new FileNotFoundException(file);
        using var reader = new StreamReader(stream);
        var text = new StringBuilder();
        while (reader.ReadLine() is { } line)
            text.Append(line.StartsWith("#include ", StringComparison.Ordinal) ? Read(line[9..].Trim()) : line).Append('\n');
        return text.ToString();
    }

    void Attach(ShaderType type, string file, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"{file}, {type}: {gl.GetShaderInfoLog(shader)}");
        gl.AttachShader(id, shader);
        gl.DeleteShader(shader);
    }

    /// <summary>Sets the texture units and the binding of the view's data, which are the same in every program.</summary>
    void BindLocations()
    {
        foreach (var unit in Enum.GetValues<TextureUnitOf>())
            Set(unit.ToString(), (int)unit);
        var block = gl.GetUniformBlockIndex(id, "View");
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(id, block, 0);
    }

    public int Location(string name) =>
        locations.TryGetValue(name, out var location) ? location : locations[name] = gl.GetUniformLocation(id, name);

    public void Use() => gl.UseProgram(id);
    public void Set(string name, int value) => gl.Uniform1(Location(name), value);
    public void Set(string name, float value) => gl.Uniform1(Location(name), value);
    public void Set(string name, Vector2 v) => gl.Uniform2(Location(name), v.X, v.Y);
    public void Set(string name, Vector4 v) => gl.Uniform4(Location(name), v.X, v.Y, v.Z, v.W);
}

/// <summary>The texture units. Each has the name of the sampler in the shaders that reads it.</summary>
enum TextureUnitOf
{
    picture, shadowMap, objects, rows, rowOfMesh, depthMap, blurred, groundPlan,
}
