// There is one running world in a process, so tests take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
