namespace Vela.Engine;

/// <summary>Takes part while the camera on its object draws. Those of one object are called in their order on it.</summary>
public abstract class CameraScript : Script
{
    /// <summary>The camera may still be given another <see cref="Camera.output"/>.</summary>
    protected internal virtual void BeforeDrawing() { }

    /// <summary>All is drawn, and image effects have had their turn.</summary>
    protected internal virtual void AfterDrawing() { }

    /// <summary>Whether <see cref="ChangeImage"/> is called.</summary>
    protected internal virtual bool ChangesImage => false;

    /// <summary>Whether it only lays something over the image: source and destination are then the same picture, which saves a whole one.</summary>
    protected internal virtual bool ChangesInPlace => false;

    /// <summary>Brings what was drawn so far into another picture, changed. It must fill that as a whole.</summary>
    protected internal virtual void ChangeImage(RenderTexture source, RenderTexture destination) { }

    /// <summary>It has changed a picture before: its shaders are on the card.</summary>
    internal bool HasChangedImage { get; set; }
}
