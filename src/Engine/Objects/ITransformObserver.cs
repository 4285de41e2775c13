namespace Engine;

/// <summary>Lets a component derive a transform's local position from values of its own.</summary>
internal interface ITransformObserver
{
    /// <summary>The last moment to call <see cref="Transform.DriveLocalPosition"/>.</summary>
    void BeforeRead();

    void LocalPositionSet(Vector3 position);

    void ParentChanged();

    /// <summary>A child came, went or changed its place in the order.</summary>
    void ChildrenChanged();
}
