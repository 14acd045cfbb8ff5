using System.Globalization;
using System.Numerics;
using System.Text;

namespace Streethaul.Util;

// Colours, the camera's view, volumes, frozen bodies, streams and delegates.
public static partial class ZVUtils
{
    const float QuietestVolume = 0.0001f;

    /// <summary>Metres. Nothing is farther away than this.</summary>
    const float Farthest = 1e6f;

    // ---- colours ----

    public static Texture GetTexture(byte r, byte g, byte b, byte a) => new(1, 1) { Bytes = [r, g, b, a] };

    public static Texture GetTexture(Color c)
    {
        var bytes = c.ToBytes();
        return GetTexture((byte)bytes, (byte)(bytes >> 8), (byte)(bytes >> 16), (byte)(bytes >> 24));
    }

    /// <summary>Reads only the first six digits, RRGGBB.</summary>
    public static Color HexToColor(string hex) => Color.Hex(hex.Length > 6 ? hex[..6] : hex);

    public static string ColorToHex(Color color)
    {
        var bytes = color.ToBytes();
        return string.Create(CultureInfo.InvariantCulture, $"{bytes & 255:X2}{bytes >> 8 & 255:X2}{bytes >> 16 & 255:X2}");
    }

    /// <summary>A material without a colour is white.</summary>
    public static void SetAlpha(Material material, float value) =>
        material.SetColor("_Color", (material.Has("_Color") ? material.GetColor("_Color") : Color.White).WithAlpha(value));

    public static void SetAlpha(Graphic? graphic, float value)
    {
        if (graphic.Exists())
            graphic.Color = graphic.Color.WithAlpha(value);
    }

    public static void SetBrightness(Graphic? graphic, Color color, float value)
    {
        if (graphic.Exists())
            graphic.Color = color * value;
    }

    /// <summary>Returns a copy of the picture that the player sees.</summary>
    public static Texture ReadScreenPixels() =>
        Host.Current?.Service<IScreen>()?.Read() ?? throw new InvalidOperationException("There is no screen to read.");

    // ---- area that the main camera sees; it must be orthographic ----

    static Camera Eye => Camera.Main ?? throw new InvalidOperationException("There is no camera.");

    public static float CamToWorldMinX => Eye.ScreenToWorld(Vector3.Zero).X;
    public static float CamToWorldMinY => Eye.ScreenToWorld(Vector3.Zero).Y;
    public static float CamWorldHeight => 2 * Eye.OrthographicSize;
    public static float CamWorldWidth => CamWorldHeight * Eye.Aspect;
    public static float CamToWorldMaxX => CamToWorldMinX + CamWorldWidth;
    public static float CamToWorldMaxY => CamToWorldMinY + CamWorldHeight;

    /// <summary>Returns where a ray through a point of the screen hits something, or zero if it hits nothing.</summary>
    public static Vector3 ConvertMouseTouchToWorld(Vector2 pos)
    {
        var ray = Eye.ScreenRay(pos);
        return PhysicsWorld.Of(Eye.Host).Raycast(ray.Origin, ray.Direction, Farthest, out var hit) ? hit.Point : Vector3.Zero;
    }

    public static Vector3 GetWorldMouse(Camera camera) => camera.ScreenToWorld(new Vector3(camera.Host.Input.Mouse.Position, camera.Near));

    public static bool IsVisibleFrom(MeshRenderer renderer, Camera camera) =>
        renderer.Mesh is { } mesh && camera.Sees(mesh.Bounds.Transformed(renderer.Transform.World));

    // ---- volume, in decibels and as a share ----

    public static float LinearToDBVolume(float value) => 20 * MathF.Log10(MathF.Max(value, QuietestVolume));
    public static float DBToLinearVolume(float value) => MathF.Pow(10, value / 20);

    public static void SetVolumeLinear(SoundWorld mixer, string name, float linearVol) =>
        mixer.SetDecibels(name, LinearToDBVolume(linearVol));

    /// <summary>Returns 1 if there is no volume of this name.</summary>
    public static float GetVolumeLinear(SoundWorld mixer, string name) =>
        mixer.TryGetDecibels(name, out var decibels) ? DBToLinearVolume(decibels) : 1;

    // ---- freezing physics bodies ----

    public static void FreezeAll(Body body) => body.Frozen = FrozenAxes.All;
    public static void FreezePosition(Body body) => body.Frozen = FrozenAxes.Position;
    public static void FreezeRotation(Body body) => body.Frozen = FrozenAxes.Rotation;
    public static void FreezeAllExcept(Body body, FrozenAxes except) => body.Frozen = FrozenAxes.All - (int)except;

    // ---- streams, string builders, delegates ----

    public static void Reset(MemoryStream stream) => stream.SetLength(0);
    public static StringBuilder Clear(StringBuilder builder) => builder.Clear();
    public static string GetString(byte[] bytes) => Convert.ToBase64String(bytes);
    public static byte[] GetBytes(string text) => Convert.FromBase64String(text);
    public static bool HasHandler(Delegate? del, Delegate handler) => del?.GetInvocationList().Contains(handler) ?? false;
}
