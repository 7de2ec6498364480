namespace Vela.Client;

/// <summary>Lies in the chosen row of a list, and goes home before the rows go.</summary>
sealed class ChosenFrame(SceneObject frame)
{
    readonly Transform _home = frame.transform.parent!;

    public void Show(SceneObject row, bool isChosen)
    {
        if (isChosen)
            Move(row.transform, true);
        else if (frame.transform.parent == row.transform)
            Hide(); // the row has shown somebody else before
    }

    public void Hide() => Move(_home, false);

    void Move(Transform parent, bool shown)
    {
        if (frame.transform.parent != parent)
            frame.transform.AttachTo(parent);
        var rect = frame.rect!;
        (rect.anchoredPosition, rect.sizeDelta) = (Vector2.Zero, Vector2.Zero);
        frame.transform.SetAsFirstSibling(); // below the words
        frame.SetActive(shown);
    }
}
