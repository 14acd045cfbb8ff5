using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The state that a layer of an animator plays.</summary>
/// <param name="Hash">The hash of the state's name.</param>
/// <param name="Length">The length in seconds.</param>
/// <param name="NormalizedTime">How often the state has been played. The fraction is the position in it.</param>
public readonly record struct AnimatorStateInfo(int Hash, float Length, float NormalizedTime);

/// <summary>
/// Moves the bones of a figure as its controller defines, except for bones that physics moves. Names are
/// passed as their <see cref="NameHash"/>.
/// </summary>
public sealed class Animator : SceneComponent
{
    /// <summary>A value for <see cref="Play"/>: restarts the layer's current state.</summary>
    public const int PresentState = 0;

    static readonly Vector3 SizeOfFigure = new(3); // metres, with its shadow

    PlayedLayer[] layers = [];
    AnimatorParameters parameters = null!;
    SkeletonPose pose = null!;
    IReadOnlyList<Transform> bones = [];
    Body?[] bodies = [];
    FootGoals feet = null!;

    /// <summary>Runs first in LateFrame, so that all other components find the bones in the positions in which they are drawn.</summary>
    public override int Order => -1000;

    public AnimatorController Controller { get; private set; } = null!;

    /// <summary>Whether the figure is also animated while no camera sees it.</summary>
    public bool AnimatesUnseen { get; set; } = true;

    /// <summary>Whether the figure stands still because no camera sees it. Its states are out of date then.</summary>
    public bool IsPaused => !AnimatesUnseen && !VisibleWorld.Of(Host).Sees(new Bounds(bones[0].Position, SizeOfFigure));

    /// <summary>
    /// Whether the animator is reset when its object is deactivated, as a figure from a pool needs. Parameters get their default values
    /// again; layers keep their weight.
    /// </summary>
    public bool ResetsWhenInactive { get; set; }

    /// <summary>A factor for the speed of all clips. 0 stops the movement.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Raised when a clip reaches one of its events, with the event's name.</summary>
    public event Action<string>? EventRaised;

    /// <summary>Raised before the bones are placed. Handlers can call <see cref="SetFootGoal"/>.</summary>
    public event Action? PlacingFeet;

    public void Control(AnimatorController controller, Figure figure, IReadOnlyList<Transform> figureBones)
    {
        Controller = controller;
        bones = figureBones;
        pose = new SkeletonPose(figure.Skeleton);
        feet = new FootGoals(figure.Skeleton);
        parameters = new AnimatorParameters(controller);
        layers = [.. controller.Layers.Select(layer => new PlayedLayer(layer, figure, parameters))];
    }

    protected internal override void Wake() => bodies = [.. bones.Select(static bone => bone.Object.Get<Body>())];

    protected internal override void ActivityChanged(bool active)
    {
        if (active || !ResetsWhenInactive)
            return;
        parameters.Reset();
        foreach (var layer in layers)
            layer.Restart();
    }

    // ---- parameters ----

    public float GetFloat(int hash) => parameters[hash];
    public int GetInteger(int hash) => (int)parameters[hash];
    public bool GetBool(int hash) => parameters[hash] != 0;
    public void SetFloat(int hash, float value) => parameters[hash] = value;
    public void SetInteger(int hash, int value) => parameters[hash] = value;
    public void SetBool(int hash, bool value) => parameters[hash] = value ? 1 : 0;
    public void SetTrigger(int hash) => parameters[hash] = 1;
    public void ResetTrigger(int hash) => parameters[hash] = 0;

    // ---- layers ----

    public int LayerCount => layers.Length;

    /// <summary>The index of the layer with this name, or -1.</summary>
    public int GetLayerIndex(string name)
    {
        for (var i = 0; i < layers.Length; i++)
            if (Controller.Layers[i].Name == name)
                return i;
        return -1;
    }

    public float GetLayerWeight(int layer) => layers[layer].Weight;
    public void SetLayerWeight(int layer, float weight) => layers[layer].Weight = weight;

    public AnimatorStateInfo GetCurrentState(int layer) => new(layers[layer].State.Hash, layers[layer].Length, layers[layer].Time);

    /// <summary>Changes to a state without a transition. An unknown state is ignored.</summary>
    /// <param name="layer">The layer's index, or -1 for the first layer that has the state.</param>
    public void Play(int stateHash, int layer = -1, float normalizedTime = 0)
    {
        for (var i = 0; i < layers.Length; i++)
        {
            if (layer >= 0 && layer != i)
                continue;
            var state = stateHash == PresentState ? layers[i].State : layers[i].Find(stateHash);
            if (state is null)
                continue;
            layers[i].Play(state, normalizedTime);
            return;
        }
    }

    /// <summary>Moves a foot to a position, in this frame only.</summary>
    /// <param name="weight">1 moves the foot all the way; 0 leaves it where the clips have it.</param>
    public void SetFootGoal(FootSide side, Vector3 worldPosition, float weight) => feet.Set(side, Transform.ToLocal(worldPosition), weight);

    protected internal override void LateFrame()
    {
        if (!IsPaused)
            Update(Host.Time.Delta * Speed);
    }

    /// <summary>Advances the animation, even if the animator is disabled. With 0 seconds, only the bones are placed.</summary>
    public void Update(float seconds)
    {
        foreach (var layer in layers)
            layer.Advance(seconds, EventRaised);
        foreach (var layer in layers)
            layer.Show(pose);
        PlacingFeet?.Invoke();
        feet.Reach(pose);
        if (!IsMovedByPhysics(0))
            bones[0].LocalPosition = pose.Hips;
        for (var i = 0; i < bones.Count; i++)
            if (!IsMovedByPhysics(i))
                bones[i].LocalRotation = pose.Rotations[i];
    }

    bool IsMovedByPhysics(int bone) => bodies[bone] is { IsSimulated: true, IsKinematic: false, Rigid: not null };
}
