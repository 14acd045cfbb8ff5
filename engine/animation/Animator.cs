using System.Numerics;

namespace Streethaul.Engine;

/// <summary>What a layer of an animator plays.</summary>
/// <param name="Hash">Of the state's name.</param>
/// <param name="Length">Seconds.</param>
/// <param name="NormalizedTime">How often it has played; the fraction is the place in it.</param>
public readonly record struct AnimatorStateInfo(int Hash, float Length, float NormalizedTime);

/// <summary>
/// Moves the bones of a figure as its controller says, but for those that physics moves. Names are given as their <see cref="NameHash"/>.
/// </summary>
public sealed class Animator : SceneComponent
{
    /// <summary>For <see cref="Play"/>: what the layer plays now, once more.</summary>
    public const int PresentState = 0;

    static readonly Vector3 RoomOfFigure = new(3); // metres, with its shadow

    PlayedLayer[] layers = [];
    AnimatorParameters parameters = null!;
    SkeletonPose pose = null!;
    IReadOnlyList<Transform> bones = [];
    Body?[] bodies = [];
    FootGoals feet = null!;

    /// <summary>Before all others in LateFrame, so that they find the bones where they are drawn.</summary>
    public override int Order => -1000;

    public AnimatorController Controller { get; private set; } = null!;

    /// <summary>Off, it stands still while no camera sees the figure.</summary>
    public bool WorksUnseen { get; set; } = true;

    /// <summary>
    /// Begins anew whenever its object has been switched off, as a figure from a pool must:
    /// parameters have their first values again. Layers keep their weight.
    /// </summary>
    public bool StartsAnew { get; set; }

    /// <summary>1 is as fast as the clips were made; 0 holds the figure still.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>A clip has come to something that happens in it; gets its name.</summary>
    public event Action<string>? EventRaised;

    /// <summary>The bones are about to be placed: this is the time for <see cref="SetFootGoal"/>.</summary>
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
        if (active || !StartsAnew)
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

    /// <summary>-1 for an unknown name.</summary>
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

    /// <summary>Goes to a state at once. Nothing happens when there is none of that name.</summary>
    /// <param name="layer">-1 for the first one that has the state.</param>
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

    /// <summary>For this pose only.</summary>
    /// <param name="weight">0 leaves the foot where the clips have it.</param>
    public void SetFootGoal(FootSide side, Vector3 worldPosition, float weight) => feet.Set(side, Transform.ToLocal(worldPosition), weight);

    protected internal override void LateFrame()
    {
        if (WorksUnseen || VisibleWorld.Of(Host).Sees(new Bounds(bones[0].Position, RoomOfFigure)))
            Update(Host.Time.Delta * Speed);
    }

    /// <summary>Goes on by so many seconds, also while the animator is switched off. With 0 the bones only take their places.</summary>
    public void Update(float seconds)
    {
        foreach (var layer in layers)
            layer.Advance(seconds, EventRaised);
        foreach (var layer in layers)
            layer.Show(pose);
        PlacingFeet?.Invoke();
        feet.Reach(pose);
        if (!IsFalling(0))
            bones[0].LocalPosition = pose.Hips;
        for (var i = 0; i < bones.Count; i++)
            if (!IsFalling(i))
                bones[i].LocalRotation = pose.Rotations[i];
    }

    bool IsFalling(int bone) => bodies[bone] is { IsSimulated: true, IsKinematic: false, Rigid: not null };
}
