using System.Runtime.InteropServices;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Reads the positions of a bone from an animation texture, for objects that are carried on it.</summary>
public static class BoneReader
{
    /// <summary>Returns the bone's transform in model space for each frame of the clip.</summary>
    public static Matrix4x4[] CacheMatrices(Texture texture, Mesh mesh, AnimationTextureData clip, int bone)
    {
        Matrix4x4.Invert(mesh.BindPoses[bone], out var rest);
        var places = new Matrix4x4[clip.FrameCount];
        for (var frame = 0; frame < places.Length; frame++)
            places[frame] = rest * GetMatrixFromTexture(clip, texture, bone, frame);
        return places;
    }

    /// <summary>Returns the matrix that moves a vertex from its bind pose to the pose of the bone.</summary>
    static Matrix4x4 GetMatrixFromTexture(AnimationTextureData clip, Texture texture, int bone, int frame)
    {
        var first = clip.TextureOffset.Y + PoseTexture.TexelsPerBone * (frame * clip.BoneCount + bone);
        var (x, y, z) = (ReadPixel(texture, clip, first), ReadPixel(texture, clip, first + 1), ReadPixel(texture, clip, first + 2));
        return new Matrix4x4(x.X, y.X, z.X, 0, x.Y, y.Y, z.Y, 0, x.Z, y.Z, z.Z, 0, x.W, y.W, z.W, 1);
    }

    /// <summary>Returns zero outside the texture.</summary>
    static Vector4 ReadPixel(Texture texture, AnimationTextureData clip, int number)
    {
        var (column, row) = (clip.TextureOffset.X + number / texture.Height, number % texture.Height);
        return column < texture.Width
            ? MemoryMarshal.Cast<byte, Vector4>(texture.Bytes.AsSpan())[row * texture.Width + column]
            : Vector4.Zero;
    }

    /// <summary>Interpolates between two frames.</summary>
    public static Matrix4x4 Mix(in Matrix4x4 a, in Matrix4x4 b, float share)
    {
        var mixed = Matrix4x4.CreateFromQuaternion(
            Quaternion.Slerp(Quaternion.CreateFromRotationMatrix(a), Quaternion.CreateFromRotationMatrix(b), share));
        mixed.Translation = Vector3.Lerp(a.Translation, b.Translation, share);
        return mixed;
    }

    /// <summary>Returns the interpolated transform at a time of the clip, in seconds.</summary>
    public static Matrix4x4 At(Matrix4x4[] frames, float time, float frameStepInverted)
    {
        var place = time * frameStepInverted;
        var frame = (int)place;
        return Mix(frames[frame % frames.Length], frames[(frame + 1) % frames.Length], place - frame);
    }
}
