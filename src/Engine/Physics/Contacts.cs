/*
 * Collects the touching pairs of a step and matches them with the sorted list kept from the step
 * before. Add takes pairs in any order, and Had looks only at the earlier step. Report sorts the
 * new list, sends enter or stay, then exit, and swaps the lists. The binary searches rely on that
 * sort.
 */
namespace Engine.Physics;

/// <summary>Compares this step's contacts with the last step's and tells both sides, the oldest colliders first.</summary>
internal sealed class Contacts
{
    private List<Contact> _now = [];
    private List<Contact> _before = [];

    public void Add(ColliderProxy one, ColliderProxy other) => _now.Add(new Contact(one, other));

    public bool Had(ColliderProxy one, ColliderProxy other) => _before.BinarySearch(new Contact(one, other)) >= 0;

    public void Report()
    {
        _now.Sort();
        foreach (var contact in _now)
        {
            contact.Tell(_before.BinarySearch(contact) >= 0
                ? static (listener, other) => listener.OnTriggerStay(other)
                : static (listener, other) => listener.OnTriggerEnter(other));
        }

        foreach (var contact in _before)
        {
            if (_now.BinarySearch(contact) < 0)
            {
                contact.Tell(static (listener, other) => listener.OnTriggerExit(other));
            }
        }

        (_before, _now) = (_now, _before);
        // After the swap the sorted list serves the next step's searches, and the older one is
        // emptied for reuse.
        _now.Clear();
    }

    private readonly struct Contact(ColliderProxy one, ColliderProxy other) : IComparable<Contact>
    {
        /// <summary>
        /// Ordering by serial makes a pair equal whichever side is named first: 7 with 3 and 3 with
        /// 7 both become (3, 7).
        /// </summary>
        private readonly ColliderProxy _older = one.Serial < other.Serial ? one : other;
        private readonly ColliderProxy _younger = one.Serial < other.Serial ? other : one;

        public int CompareTo(Contact contact) => (_older.Serial, _younger.Serial).CompareTo((contact._older.Serial, contact._younger.Serial));

        // What an earlier event of this step has disabled or despawned hears nothing more; an event that has begun reaches all.
        public void Tell(Action<ITriggerListener, Collider> hook)
        {
            if (_older.IsCurrent && _younger.IsCurrent)
            {
                // Read before the first hook runs, since a hook may change a collider's body.
                var (older, younger) = (_older.Collider, _younger.Collider);
                var (olderBody, youngerBody) = (older.Body?.Node, younger.Body?.Node);
                Tell(older.Node, olderBody, younger, hook);
                Tell(younger.Node, youngerBody, older, hook);
            }
        }

        private static void Tell(Node node, Node? body, Collider other, Action<ITriggerListener, Collider> hook)
        {
            node.Send(other, hook);
            // A collider on its body's own node would otherwise hear each event twice.
            if (body != node)
            {
                body?.Send(other, hook);
            }
        }
    }
}
