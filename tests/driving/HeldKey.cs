using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>A key that can be held down.</summary>
sealed class HeldKey(TestDrive drive, Key key)
{
    bool isDown;

    public bool IsDown
    {
        set
        {
            if (isDown == value)
                return;
            isDown = value;
            drive.Host.Input.Post(value ? InputEvent.KeyDown(key) : InputEvent.KeyUp(key));
        }
    }
}
