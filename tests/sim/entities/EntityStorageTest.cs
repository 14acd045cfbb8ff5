/*
 * Tests how EntityManager stores, finds, copies and destroys entities. One test makes thousands of
 * random changes both to it and to a simple dictionary, and compares the answers of queries with
 * those of the dictionary. The others each build a small case by hand: references inside copies,
 * copies between managers, components that outlive their entity, and entities of another manager.
 * The small structs serve as components, and each test has managers of its own.
 */
using Streethaul.Entities;
using Xunit;

namespace Streethaul.Tests.Sim;

public class EntityStorageTest
{
    struct Number { public int Value; }
    struct A;
    struct B;
    struct Link { public float Weight; public Entity Owner; }
    record struct Seat(Entity Place);
    struct Leftover : IOutlivesEntity;

    sealed class Model
    {
        public int Number;
        /// <summary>
        /// A key means that the entity has the component, and its value whether that is enabled. An
        /// entity with A set to false is therefore found by Off and None, but not by All or Absent.
        /// </summary>
        public readonly Dictionary<string, bool> Tags = [];
        public bool On(string tag) => Tags.GetValueOrDefault(tag);
    }

    [Fact]
    public void After_thousands_of_random_changes_queries_find_the_same_entities_as_a_plain_model()
    {
        // The fixed seed repeats the same changes in each run, so a failure can be reproduced.
        var random = new Random(7);
        var entities = new EntityManager();
        var model = new Dictionary<Entity, Model>();
        var gone = new List<Entity>();
        (Query Query, Func<Model, bool> Chosen)[] questions =
        [
            (entities.Query().All<Number, A>(), m => m.On("A")),
            (entities.Query().All<Number>().None<A, B>(), m => !m.On("A") && !m.On("B")),
            (entities.Query().All<Number>().Any<A, B>(), m => m.On("A") || m.On("B")),
            (entities.Query().Off<A>(), m => m.Tags.TryGetValue("A", out var on) && !on),
            (entities.Query().All<Number>().Absent<A>(), m => !m.Tags.ContainsKey("A")),
            (entities.Query().Valued(new Number { Value = 3 }), m => m.Number == 3),
        ];
        for (var step = 0; step < 20_000; step++)
        {
            // ElementAt walks through the keys, so the choice is limited to the first 300 to keep
            // 20,000 steps quick.
            var entity = model.Count == 0 ? default : model.Keys.ElementAt(random.Next(Math.Min(model.Count, 300)));
            // Below 200 entities each step creates one, so the other cases always have an entity
            // to work on.
            switch (model.Count < 200 ? 0 : random.Next(6))
            {
                // At 1000 entities this case does nothing, which bounds the size of the model.
                case 0 when model.Count < 1000:
                    entity = entities.Create(ComponentType.Of<Number>());
                    // The number stays as it is from here on, so the query for the value 3 finds
                    // entities created in steps 3, 10, 17 and so on, as long as they exist.
                    entities.Write<Number>(entity).Value = step % 7;
                    model.Add(entity, new Model { Number = step % 7 });
                    break;
                case 1:
                    entities.Destroy(entity);
                    model.Remove(entity);
                    gone.Add(entity);
                    break;
                case 2:
                    entities.Add<A>(entity);
                    // TryAdd leaves an existing entry alone: adding A again must not enable an A
                    // that was disabled.
                    model[entity].Tags.TryAdd("A", true);
                    break;
                case 3:
                    entities.Add<B>(entity);
                    model[entity].Tags.TryAdd("B", true);
                    break;
                case 4:
                    entities.Remove<A>(entity);
                    model[entity].Tags.Remove("A");
                    break;
                // SetEnabled throws for a component that the entity doesn't have, hence the
                // condition.
                case 5 when model[entity].Tags.ContainsKey("A"):
                    var on = random.Next(2) == 0;
                    entities.SetEnabled<A>(entity, on);
                    model[entity].Tags["A"] = on;
                    break;
            }
            if (step % 2000 != 0)
                continue;
            // The queries were built before the first entity, and the same ones are asked each
            // time. They have to notice all changes made since their last use.
            foreach (var (query, chosen) in questions)
                Assert.Equal(model.Where(m => chosen(m.Value)).Select(m => m.Key).ToHashSet(), query.ToArray().ToHashSet());
            // The handle of a destroyed entity must stay invalid, even after many new entities
            // were created.
            Assert.DoesNotContain(gone, entities.Exists);
        }
    }

    /// <summary>The new condition used to be ignored without an error.</summary>
    [Fact]
    public void A_query_that_was_used_refuses_another_condition()
    {
        var entities = new EntityManager();
        entities.Create(ComponentType.Of<A>(), ComponentType.Of<B>());
        var query = entities.Query().All<A>();
        // Counting is the first use, and from then on the conditions are fixed.
        Assert.Equal(1, query.Count);
        Assert.Throws<InvalidOperationException>(() => query.None<B>());
        Assert.Throws<InvalidOperationException>(query.WithTemplates);
        // With the condition None<B> the count would be 0, so the refused calls left no trace.
        Assert.Equal(1, query.Count);

        // Another value for an existing condition is allowed.
        var valued = entities.Query().Valued(new Number { Value = 3 });
        Assert.True(valued.IsEmpty);
        entities.Add(entities.Create(), new Number { Value = 5 });
        Assert.Equal(1, valued.Valued(new Number { Value = 5 }).Count);
    }

    [Fact]
    public void A_copy_of_an_entity_refers_to_its_own_parts()
    {
        var entities = new EntityManager();
        var car = entities.Create(
            ComponentType.Of<EntityTemplate>(),
            ComponentType.Of<A>(),
            ComponentType.Of<Leftover>(),
            ComponentType.Of<DynamicBuffer<Seat>>());
        var wheel = entities.Create(ComponentType.Of<EntityTemplate>());
        var other = entities.Create();
        // The list of companions names the car itself and its wheel. These are copied and
        // destroyed together, and references among them are redirected to the copies.
        entities.Add(car, Buffer(new Companion(car), new Companion(wheel)));
        entities.Add(wheel, new Link { Owner = car, Weight = 2 });
        entities.Buffer<Seat>(car).Add(new Seat(wheel));
        entities.Buffer<Seat>(car).Add(new Seat(other));
        entities.SetEnabled<A>(car, false);

        var copy = entities.Instantiate(car);
        // Finds only the copied wheel: a query skips templates unless it asks for them, and the
        // copy is no template.
        var copiedWheel = entities.Query().All<Link>().Single();
        Assert.Equal(copy, entities.Read<Link>(copiedWheel).Owner);
        // The seat for the wheel now names the copied wheel, while the other entity is no
        // companion and stays the same.
        Assert.Equal([copiedWheel, other], entities.Buffer<Seat>(copy).AsSpan().ToArray().Select(s => s.Place));
        Assert.Equal(wheel, entities.Buffer<Seat>(car)[0].Place);
        Assert.True(entities.Has<A>(copy) && !entities.IsEnabled<A>(copy));
        Assert.False(entities.Has<EntityTemplate>(copy) || entities.Has<Leftover>(copy));

        // Destroying the copy takes its own wheel along, but not the wheel of the template.
        entities.Destroy(copy);
        Assert.False(entities.Exists(copiedWheel));
        Assert.True(entities.Exists(wheel) && entities.Exists(other));
    }

    [Fact]
    public void A_copied_section_refers_only_to_itself_and_to_what_is_always_loaded()
    {
        var always = new EntityManager();
        var square = always.Create();
        var section = new EntityManager();
        var street = section.Create();
        section.Add(section.Create(), new Link { Owner = street });
        section.Add(section.Create(), new Link { Owner = square, Weight = 1 });
        // This entity exists in neither manager, so the reference must become Entity.Null instead
        // of pointing at some unrelated entity.
        section.Add(section.Create(), new Link { Owner = new Entity(77, 12345), Weight = 2 });

        var live = new EntityManager();
        var known = live.CopyFrom(always);
        // The map from the first copy tells where the square went; without it the section's link
        // to the square couldn't be resolved.
        var copies = live.CopyFrom(section, known);
        // Sorting by weight (0, 1, 2) puts the owners in the order in which the links were
        // created, whatever order the query has.
        var owners = live.Query().All<Link>().ToArray().Select(e => live.Read<Link>(e)).OrderBy(l => l.Weight).Select(l => l.Owner);
        Assert.Equal([copies[street], known[square], Entity.Null], owners);
    }

    [Fact]
    public void Components_for_clean_up_stay_after_their_entity_was_destroyed()
    {
        var entities = new EntityManager();
        var car = entities.Create(ComponentType.Of<A>(), ComponentType.Of<Leftover>());
        entities.Destroy(car);
        // The destroyed car keeps its handle and its Leftover, but has lost A. Removing the last
        // such component ends it for good.
        Assert.Equal(car, entities.Query().All<Leftover>().Absent<A>().Single());
        entities.Remove<Leftover>(car);
        Assert.False(entities.Exists(car));
    }

    [Fact]
    public void Adding_a_component_without_a_value_keeps_the_old_value_and_new_buffers_are_empty()
    {
        var entities = new EntityManager();
        var entity = entities.Create(ComponentType.Of<DynamicBuffer<Seat>>());
        entities.Add(entity, new Number { Value = 5 });
        entities.Add<Number>(entity);
        entities.Add(entity, ComponentType.Of<Number>(), ComponentType.Of<DynamicBuffer<Link>>(), ComponentType.Of<B>());
        Assert.Equal(5, entities.Read<Number>(entity).Value);
        // Lengths can't be negative, so a sum of 0 means that both buffers are empty.
        Assert.Equal(0, entities.Buffer<Seat>(entity).Length + entities.Buffer<Link>(entity).Length);
        Assert.Contains("no A", Assert.Throws<ArgumentException>(() => entities.SetEnabled<A>(entity, true)).Message);
    }

    [Fact]
    public void An_entity_of_one_world_does_not_exist_in_another()
    {
        // Both managers create just one entity, so a handle that was no more than a position in
        // storage would be valid in both.
        var old = new EntityManager().Create();
        var entities = new EntityManager();
        entities.Create();
        Assert.False(entities.Exists(old));
    }

    static DynamicBuffer<T> Buffer<T>(params ReadOnlySpan<T> items)
    {
        var buffer = new DynamicBuffer<T>();
        foreach (var item in items)
            buffer.Add(item);
        return buffer;
    }
}
