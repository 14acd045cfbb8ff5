using System.Collections;

namespace Rolvenn.Utilities;

/// <summary>Saves what its camera sees to a file when a key is pressed, at a resolution of its own.</summary>
public sealed class CameraCapture : SceneComponent
{
    public Key screenshotKey = Key.F12;
    public string outputName = "output.png";
    public (int Width, int Height) resolution = (1920, 1080);

    /// <summary>Samples per pixel, which make edges smooth. 1 leaves them as they are.</summary>
    public int aa = 4;

    /// <summary>The camera that takes the picture; null while no picture is being taken.</summary>
    Camera? captureCamera;
    Task writing = Task.CompletedTask;

    protected override void TurnedOn() => Host.Input.Happened += OnInput;

    protected override void TurnedOff()
    {
        Host.Input.Happened -= OnInput;
        RemoveCamera();
    }

    void OnInput(InputEvent e)
    {
        if (e.Kind == InputKind.KeyDown && e.Code == (int)screenshotKey)
            Capture();
    }

    /// <summary>A second camera takes the picture, because the player's camera must go on drawing the window.</summary>
    public void Capture()
    {
        if (Get<Camera>() is not { } camera)
        {
            Log.Error("No camera assigned.");
            return;
        }
        if (captureCamera is not null || !writing.IsCompleted)
            return;
        var target = new Texture(resolution.Width, resolution.Height) { Name = outputName, IsRenderTarget = true, Samples = aa };
        target.Drawn = Save;
        captureCamera = Object.Scene.Create("Capture", Object).Add<Camera>(c =>
        {
            c.Target = target;
            c.FieldOfView = camera.FieldOfView;
            c.IsOrthographic = camera.IsOrthographic;
            c.OrthographicSize = camera.OrthographicSize;
            c.Near = camera.Near;
            c.Far = camera.Far;
            c.LayerMask = camera.LayerMask;
            c.Background = camera.Background;
        });
    }

    void Save(byte[] pixels)
    {
        RemoveCamera();
        Host.StartRoutine(SaveBesideTheDrive(Host, pixels));
    }

    /// <summary>A worker task writes the file, because compressing the picture takes as long as many frames.</summary>
    IEnumerator SaveBesideTheDrive(Host host, byte[] pixels)
    {
        var saving = Workers.Run(() => PlayerPicture.Save(host, outputName, pixels, resolution.Width, resolution.Height));
        writing = saving;
        PlayerFiles.Of(host).FinishAtEnd(saving);
        yield return saving;
        Notices.Of(host).Say(saving.Result);
    }

    void RemoveCamera()
    {
        captureCamera?.Target?.Destroy();
        captureCamera?.Object.Destroy();
        captureCamera = null;
    }
}
