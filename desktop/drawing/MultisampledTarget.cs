using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>A picture that can be drawn with several samples per pixel. They are then averaged, which makes its edges smooth.</summary>
sealed class MultisampledTarget : IDisposable
{
    readonly RenderTarget? samples;

    public MultisampledTarget(GL gl, int width, int height, int samples, InternalFormat format)
    {
        Picture = new RenderTarget(gl, width, height, format);
        Format = format;
        if (samples > 1)
            this.samples = new RenderTarget(gl, width, height, format, samples);
    }

    public RenderTarget Picture { get; }
    public InternalFormat Format { get; }
    public int Samples => samples?.Samples ?? 1;

    public void Bind() => (samples ?? Picture).Bind();

    public void Finish(bool withDepth) => samples?.ResolveTo(Picture, withDepth);

    public void Dispose()
    {
        Picture.Dispose();
        samples?.Dispose();
    }
}
