namespace Streethaul.Engine;

/// <summary>Actions that are listened to together.</summary>
public sealed class InputActionSet(string name, params InputAction[] actions)
{
    public string Name => name;
    public ReadOnlySpan<InputAction> Actions => actions;

    public bool Has(string action) => Array.Exists(actions, a => a.Name == action);

    public InputAction this[string action] =>
        Array.Find(actions, a => a.Name == action) ?? throw new ArgumentException($"The set '{name}' has no action '{action}'.");
}

/// <summary>
/// The player's action sets, of which one is in use. Whoever listens subscribes to an action by name and is called
/// whichever set is in use.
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
        input.Happened += CountPress;
        input.Updated += Update;
    }

    /// <summary>The set in use. What is held and only the old one has ends with 0; null listens to nothing.</summary>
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

    /// <summary>Calls back only when the action's value changes.</summary>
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

    /// <summary>Between two frames a key can go down and up, even several times: each press counts.</summary>
    void CountPress(InputEvent e)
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
