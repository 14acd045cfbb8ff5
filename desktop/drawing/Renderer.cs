/*
 * Draw takes a frame through a fixed order: the object data is uploaded, then come the shadow
 * maps, the ground plan if it is new, the views, and at last the interface. The passes share
 * OpenGL's state, such as culling, blending and depth writing, so a step that changes it has to
 * leave what the next one expects. On a software renderer, PictureScale sets the size and samples
 * of the 3D picture from the measured times, for which Presented must follow Draw.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Draws a frame with OpenGL 3.3: the shadow maps, the view of every camera, the screen effects, and then the interface. Between frames it
/// keeps only copies of meshes and textures.
/// </summary>
public sealed class Renderer : IRenderer
{
    readonly GL gl;
    readonly TextureStore textures;
    readonly MeshHeap meshes;
    readonly Materials materials;
    readonly RunDrawer runs;
    readonly ObjectBuffers objects;
    readonly ViewBuffer viewBuffer;
    readonly FrameFences fences;
    readonly SkyPass sky;
    readonly GroundPlanPass plan;
    readonly ParticlesAndLinesPass loose;
    readonly ScreenPass screen;
    readonly UiPass ui;
    readonly PictureScale scale = new();
    ShadowMaps? shadows;
    readonly int mostSamples;
    /// <summary>
    /// Carried from Draw to Presented, so that the time of a covered picture doesn't influence the
    /// quality.
    /// </summary>
    bool isCovered;
    MultisampledTarget? canvas;

    public Renderer(GL gl, bool isSoftware)
    {
        this.gl = gl;
        IsSoftware = isSoftware;
        textures = new TextureStore(gl);
        meshes = new MeshHeap(gl);
        materials = new Materials(gl, textures);
        runs = new RunDrawer(gl, meshes, materials);
        objects = new ObjectBuffers(gl);
        viewBuffer = new ViewBuffer(gl);
        fences = new FrameFences(gl);
        plan = new GroundPlanPass(gl);
        sky = new SkyPass(gl);
        loose = new ParticlesAndLinesPass(gl);
        screen = new ScreenPass(gl);
        ui = new UiPass(gl, textures);
        // The coordinates are left-handed, so the corners of a triangle's front appear in clockwise order.
        gl.Enable(EnableCap.CullFace);
        // Colour and depth are both textures with the same number of samples, so the lower limit
        // counts: 8 and 4 allow 4.
        mostSamples = Math.Min(gl.GetInteger(GLEnum.MaxColorTextureSamples), gl.GetInteger(GLEnum.MaxDepthTextureSamples));
    }

    int SamplesOf(Picture picture) => Math.Min(IsSoftware ? scale.Samples : picture.Quality.Samples, mostSamples);

    /// <summary>Whether the 3D picture may be drawn smaller than the window, because there is no graphics card.</summary>
    public bool IsSoftware { get; }

    public DrawingFigures Figures { get; private set; }

    public void Draw(Picture picture)
    {
        // The size is cut to whole pixels, so a width of 0.9 counts as 0, and the frame is skipped
        // before anything is uploaded.
        var width = (int)picture.WindowSize.X;
        var height = (int)picture.WindowSize.Y;
        if (width < 1 || height < 1)
            return;
        runs.Calls = 0;
        isCovered = picture.IsCovered;
        scale.Begin();
        fences.Begin();
        // The shadow maps, the plan and the views read the same rows and object data, so these are
        // uploaded and bound once, before the first draw call.
        objects.Upload(picture);
        meshes.PointToRows(picture);
        meshes.Bind();
        objects.Bind();
        DrawShadows(picture);
        if (picture.Plan.IsNew)
            DrawPlan(picture);
        materials.Prepare(picture.Quality);
        foreach (var view in picture.Views)
        {
            if (view.Target is { } texture)
                DrawInto(texture, picture, view);
            else
                DrawToWindow(picture, view, width, height);
        }
        // Without a window view at the end, the window has to be bound and blackened before the
        // interface is drawn. Views for the window must come after those for textures, since this
        // would wipe what they drew.
        if (picture.Views.Count == 0 || picture.Views[^1].Target is not null)
            ClearWindow(width, height);
        var uiCalls = picture.Ui is { } interfacePicture ? ui.Draw(interfacePicture, picture.WindowSize) : 0;
        // Drawn second, so that the notes lie over the interface.
        uiCalls += ui.Draw(picture.NotesOverUi, picture.WindowSize);
        Figures = DrawingFigures.Of(picture, runs.Calls + uiCalls);
        fences.End();
        meshes.Tidy();
        textures.Tidy();
    }

    /// <summary>Ends the measured time of a frame. Call it after each picture has been shown on the screen.</summary>
    public void Presented()
    {
        if (!isCovered)
            scale.End();
    }

    void DrawShadows(Picture picture)
    {
        var quality = picture.Quality;
        // Before the first frame, the missing size differs from the wanted one, so the maps are
        // created, and the second comparison isn't reached with null.
        if (shadows?.Size != quality.ShadowSize || shadows.Layers != quality.ShadowMaps)
        {
            shadows?.Dispose();
            shadows = new ShadowMaps(gl, quality.ShadowSize, quality.ShadowMaps);
        }
        // The previous frame ended with the depth test off or with another winding, so the whole
        // state is set again. Shadow views aren't flipped, hence clockwise fronts.
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(true);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
        for (var i = 0; i < picture.Shadows.Count; i++)
        {
            viewBuffer.Set(ViewBlock.Of(picture, picture.Shadows[i], Vector2.One));
            shadows.Bind(i);
            runs.DrawDepth(picture, picture.Shadows[i]);
        }
        // The shaders of the views find the shadow maps at this fixed texture unit, so the array
        // is bound before they draw.
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureUnitOf.shadowMap);
        gl.BindTexture(TextureTarget.Texture2DArray, shadows.Texture);
    }

    void DrawPlan(Picture picture)
    {
        viewBuffer.Set(ViewBlock.Of(picture, picture.Plan.View, Vector2.One));
        plan.Draw(picture, runs);
    }

    void DrawToWindow(Picture picture, View view, int width, int height)
    {
        var (w, h) = IsSoftware ? scale.Of(width, height) : (width, height);
        var samples = SamplesOf(picture);
        // Bloom works with light brighter than 1, which eight bits per channel would cut off: 3.0
        // would be stored as 1.
        var format = picture.Quality.HasBloom ? InternalFormat.Rgba16f : InternalFormat.Rgba8;
        // A missing canvas differs in width, so this also creates the first one. Later it is
        // replaced if size, samples or format change.
        if (canvas?.Picture.Width != w || canvas.Picture.Height != h || canvas.Samples != samples || canvas.Format != format)
        {
            canvas?.Dispose();
            canvas = new MultisampledTarget(gl, w, h, samples, format);
        }
        DrawInto(canvas, picture, view);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        screen.Draw(picture, view, canvas.Picture, width, height);
        // Culling is expected to be on between passes. The depth test stays off for the interface,
        // and DrawInto turns it on for the next view.
        gl.Enable(EnableCap.CullFace);
    }

    void DrawInto(Texture texture, Picture picture, View view)
    {
        // A texture's own sample count comes first, up to the limit: 8 becomes 4 if the card
        // allows 4. With 0, the picture's setting is used.
        var into = textures.TargetOf(texture, texture.Samples > 0 ? Math.Min(texture.Samples, mostSamples) : SamplesOf(picture));
        DrawInto(into, picture, view);
        if (texture.Drawn is not { } drawn)
            return;
        // Cleared before the call, so a request is answered once, and the callback can place a new
        // one. Without a request, the slow Read is avoided.
        texture.Drawn = null;
        drawn(into.Picture.Read());
    }

    void DrawInto(MultisampledTarget into, Picture picture, View view)
    {
        // The first row of a texture is its upper one, whereas OpenGL draws from the bottom. So a picture for a texture is drawn upside
        // down.
        var flip = new Vector2(view.IsMirrored ? -1 : 1, view.Target is null ? 1 : -1);
        into.Bind();
        gl.Enable(EnableCap.DepthTest);
        // A flip on one axis reverses the winding, and a second one restores it. A mirrored view
        // for a texture has -1 times -1, so its fronts are clockwise again.
        gl.FrontFace(flip.X * flip.Y > 0 ? FrontFaceDirection.CW : FrontFaceDirection.Ccw);
        var back = view.Background ?? Color.Black;
        gl.ClearColor(back.R, back.G, back.B, back.A);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        var block = ViewBlock.Of(picture, view, flip);
        viewBuffer.Set(block);
        runs.Marks.MarksLawns = block.HasLampStreaks;
        meshes.Bind();

        var withShadows = picture.Shadows.Count > 0 && !view.IsOrthographic;
        runs.Draw(picture, view, transparent: false, withShadows);
        // The sky comes after the solid objects and before the transparent ones, which have to
        // blend with it.
        if (view.Background is null)
            sky.Draw(view, flip);
        gl.Enable(EnableCap.Blend);
        // Transparent objects are still hidden by solid ones, but don't write depth, so they can't
        // cut holes into those drawn after them.
        gl.DepthMask(false);
        meshes.Bind();
        runs.Draw(picture, view, transparent: true, withShadows);
        // The last transparent material may have left additive blending behind, so the ordinary
        // kind is set again for the particles and lines.
        gl.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        if (view.Target is null)
            loose.Draw(picture, view);
        // Clearing obeys this mask too. If it stayed off, the next view would keep the depth of
        // this one.
        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
        into.Finish(withDepth: ScreenPass.NeedsDepth(view));
    }

    void ClearWindow(int width, int height)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }
}
