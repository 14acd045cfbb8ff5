namespace Streethaul.Content;

/// <summary>Draws an animated person at the position of this object.</summary>
sealed class ShownPerson : SceneComponent
{
    public ShownPeople People = null!;
    public int Skin;

    /// <summary>Speed of the animation. 1 is the usual one.</summary>
    public float Speed = 1;

    /// <summary>Time in seconds at which the animation starts, so that not all people move in step.</summary>
    public float Seconds;

    Entity person;
    string clip = "Idle";

    public string Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;
            clip = value;
            if (person != Entity.Null)
                People.Play(person, clip);
        }
    }

    protected override void Wake() => person = People.Add(Skin, clip, Speed, Seconds);

    protected override void LateFrame() => People.Place(person, Transform.World);
}
