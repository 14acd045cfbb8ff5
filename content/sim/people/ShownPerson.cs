namespace Streethaul.Content;

/// <summary>An animated person who stands where the object is.</summary>
sealed class ShownPerson : SceneComponent
{
    public ShownPeople People = null!;
    public int Skin;

    /// <summary>Of the clips.</summary>
    public float Speed = 1;

    /// <summary>By so much this person is ahead of others.</summary>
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
