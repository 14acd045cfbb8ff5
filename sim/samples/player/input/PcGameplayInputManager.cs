/*
 * Turns key presses into scene resets, car interaction and weapon selection. Construct has to run
 * before TurnedOn, which registers this object with the keyboard manager for each key it handles.
 * The manager then calls Raise in the frame of the press, and TurnedOff takes the same
 * registrations back.
 */
namespace Streethaul.Sim.Samples;

/// <summary>The keys for leaving the scene, for getting into cars and for selecting weapons.</summary>
public sealed class PcGameplayInputManager : SceneComponent, IKeyListener
{
    static readonly Key[] weaponKeys =
        [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5, Key.Digit6, Key.Digit7, Key.Digit8, Key.Digit9];

    IKeyboardInputManager keyboardInputManager = null!;
    /// <summary>
    /// The keys registered by the last TurnedOn. Removing a key that never had a listener would
    /// throw in the key container.
    /// </summary>
    Key[] heardKeys = [];

    public PlayerEnterCarStatePresenter playerStatePresenter = null!;
    public PlayerWeaponPresenter playerWeaponPresenter = null!;
    public ResetManager resetManager = null!;
    public Key enterCarCode = Key.E;

    public void Construct(IKeyboardInputManager keyboardInputManager) => this.keyboardInputManager = keyboardInputManager;

    public void Raise(Key key)
    {
        if (key == Key.Escape)
            resetManager.DoReset();
        if (key == enterCarCode)
            playerStatePresenter.InteractCar();
        // IndexOf gives -1 for other keys, which the pattern rejects. Digit1 selects weapon 0 and
        // Digit9 weapon 8.
        if (Array.IndexOf(weaponKeys, key) is >= 0 and var weapon)
            playerWeaponPresenter.TryToSelectWeapon(weapon);
    }

    protected override void TurnedOn()
    {
        heardKeys = [Key.Escape, enterCarCode, .. weaponKeys];
        foreach (var key in heardKeys)
            keyboardInputManager.AddListener(this, key, KeyEventType.Down);
    }

    protected override void TurnedOff()
    {
        foreach (var key in heardKeys) // enterCarCode may have changed since
            keyboardInputManager.RemoveListener(this, key, KeyEventType.Down);
    }
}
