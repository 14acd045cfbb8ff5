namespace Streethaul.Engine;

/// <summary>A group of actions that are available at the same time.</summary>
public sealed class InputActionSet(string name, params InputAction[] actions)
{
    public string Name => name;
    public ReadOnlySpan<InputAction> Actions => actions;

    public bool Has(string action) => Array.Exists(actions, a => a.Name == action);

    public InputAction this[string action] =>
        Array.Find(actions, a => a.Name == action) ?? throw new ArgumentException($"The set '{name}' has no action '{action}'.");
}

/// <summary>
/// The action sets of the player, of which one is active. Code subscribes to an action by its name, and is
/// then called whichever set is active.
/// </summary>
public sealed class InputActions
{
    readonly InputSystem input;
    readonly Dictionary<string, Action<float>> listeners = [];
    readonly Dictionary<string, float> values = [];
    InputActionSet? set;

    public InputActions(InputSystem input)
    {
        this.input = input;
        input.Happened += UpdateAtKeyEvent;
        input.Updated += Update;
    }

    /// <summary>The active set, or null for none. When it changes, the actions that only the old set has are reset to 0.</summary>
    public InputActionSet? Set
    {
        get => set;
        set
        {
            if (set == value)
                return;
            var old = set;
            set = value;
            if (old is null)
                return;
            foreach (var action in old.Actions)
            {
                action.Release();
                if (value?.Has(action.Name) != true)
                    Tell(action);
            }
        }
    }

    public float Value(string action) => values.GetValueOrDefault(action);

    /// <summary>Calls back whenever the action's value changes.</summary>
    public void Listen(string action, Action<float> changed) =>
        listeners[action] = listeners.TryGetValue(action, out var others) ? others + changed : changed;

    public void Forget(string action, Action<float> changed)
    {
        if (!listeners.TryGetValue(action, out var others))
            return;
        if (others - changed is { } rest)
            listeners[action] = rest;
        else
            listeners.Remove(action);
    }

    /// <summary>Updates the actions at every key event, since a key can be pressed several times between two frames.</summary>
    void UpdateAtKeyEvent(InputEvent e)
    {
        if (e.Kind is InputKind.KeyDown or InputKind.KeyUp or InputKind.GamepadButtonDown or InputKind.GamepadButtonUp)
            Update(seconds: 0);
    }

    void Update(float seconds)
    {
        if (set is not { } current)
            return;
        foreach (var action in current.Actions)
        {
            action.Update(input, seconds);
            Tell(action);
            if (set != current)
                return;
        }
    }

    void Tell(InputAction action)
    {
        if (values.GetValueOrDefault(action.Name) == action.Value)
            return;
        values[action.Name] = action.Value;
        if (listeners.TryGetValue(action.Name, out var changed))
            changed(action.Value);
    }
}
